/*
 * Shows a Spine skeleton whose pose comes entirely from the component. An update replaces the
 * Spine object if the skeleton data has changed, then makes it recompute its transforms, and
 * during that step it calls back to apply the skin and the animations.
 */
import { AABBRectangleBoundsProvider, MixFrom, type SkeletonData, Spine } from '@esotericsoftware/spine-pixi-v8';
import { Container } from 'pixi.js';
import type { Skeleton } from '#engine/components/Skeleton';
import type { Picture } from './Picture';

/** Fixed bounds, because the size of a skeleton is not used. Nodes have their own sizes. */
const UNBOUNDED = new AABBRectangleBoundsProvider(-1000, -1000, 2000, 2000);

/** Draws a skeleton in the pose that its component sets. The skeleton's own clock is not used. */
export class SkeletonPicture implements Picture {
  readonly view = new Container();
  private spine: Spine | undefined;
  private shown: SkeletonData | undefined;
  private skin = '';

  constructor(private readonly component: Skeleton) {}

  update(): void {
    const { component, view } = this;
    const { data, color, enabled } = component;
    const skeleton = data?.isValid ? (data.skeleton as SkeletonData) : undefined;
    view.visible = enabled && skeleton !== undefined;
    if (skeleton !== this.shown) this.make(skeleton);
    if (!this.spine || !view.visible) return;
    this.spine.tint = color;
    // No time passes, but this call runs the pose callback and then computes the bones from its
    // result.
    this.spine.update(0);
  }

  destroy(): void {
    this.spine?.destroy();
    this.view.destroy();
  }

  private make(skeleton: SkeletonData | undefined): void {
    this.spine?.destroy();
    this.shown = skeleton;
    // A new Spine object has not been given the component's skin yet, so the remembered name must
    // be forgotten.
    this.skin = '';
    this.spine = skeleton && new Spine({ skeletonData: skeleton, autoUpdate: false, boundsProvider: UNBOUNDED });
    if (!this.spine) return;
    this.spine.beforeUpdateWorldTransforms = ({ skeleton }) => this.pose(skeleton);
    this.view.addChild(this.spine);
  }

  private pose(skeleton: Spine['skeleton']): void {
    const { skin, poses, data } = this.component;
    if (skin !== this.skin) {
      // The name is remembered even if no such skin exists. Then the previous skin stays and the
      // search is not repeated.
      this.skin = skin;
      const found = skeleton.data.findSkin(skin);
      if (found) skeleton.setSkin(found);
    }
    // Removes what the last pose left behind. The animations are then mixed in order: after one of
    // weight 1, another of weight 0.5 moves the values they share halfway towards its own.
    skeleton.setupPose();
    for (const { animation, time, weight } of poses) {
      const found = skeleton.data.findAnimation(animation);
      if (!found) throw new Error(`The skeleton "${data?.path}" has no animation "${animation}".`);
      found.apply(skeleton, -1, time, false, null, weight, MixFrom.current, false, false, false);
    }
  }
}
