/*
 * Builds a leaner copy of a tree of PixiJS objects, from the leaves up, and leaves out hidden
 * nodes. A container that only shifts a single visible child is dropped, and the child takes over
 * its position. Skeletons in the copy do not move by themselves: `stepFigures` has to be called
 * with the seconds that have passed.
 */
import { Spine } from '@esotericsoftware/spine-pixi-v8';
import { Container, Mesh, Sprite } from 'pixi.js';

/**
 * Copies the game's picture into plain PixiJS objects with fewer containers. Benchmarks compare the game with this
 * copy.
 */
export function barePicture(view: Container): Container {
  const children = view.children.filter((child) => child.visible).map(barePicture);
  const [only, more] = children;
  if (
    !(view instanceof Sprite || view instanceof Mesh || view instanceof Spine) &&
    only &&
    !more &&
    !view.isRenderGroup &&
    isStill(view)
  ) {
    // A container at (10, 5) with a child at (3, 4) leaves a child at (13, 9). The sum is right
    // only without scale and rotation, hence `isStill`.
    only.x += view.x;
    only.y += view.y;
    return only;
  }
  const copy = plainCopy(view);
  copy.position.copyFrom(view.position);
  copy.scale.copyFrom(view.scale);
  copy.tint = view.tint;
  copy.alpha = view.alpha;
  if (view.isRenderGroup) copy.enableRenderGroup();
  if (children.length) copy.addChild(...children);
  return copy;
}

function plainCopy(view: Container): Container {
  if (view instanceof Sprite) return new Sprite({ texture: view.texture, roundPixels: view.roundPixels });
  // Shares geometry and texture with the original, so the copy depends on them staying alive.
  if (view instanceof Mesh) return new Mesh({ geometry: view.geometry, texture: view.texture });
  if (view instanceof Spine) return copyFigure(view);
  return new Container();
}

const isStill = (view: Container): boolean => view.scale.x === 1 && view.scale.y === 1 && view.rotation === 0;

/** Copies a skeleton and starts its first animation. `stepFigures` advances the animation. */
function copyFigure({ skeleton }: Spine): Spine {
  const copy = new Spine({ skeletonData: skeleton.data, autoUpdate: false });
  // A skeleton without animations gets none, and keeps its initial pose.
  const [animation] = skeleton.data.animations;
  if (animation) copy.state.setAnimation(0, animation.name, true);
  return copy;
}

export function stepFigures(view: Container, seconds: number): void {
  if (view instanceof Spine) view.update(seconds);
  for (const child of view.children) stepFigures(child, seconds);
}
