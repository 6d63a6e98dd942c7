import { Spine } from '@esotericsoftware/spine-pixi-v8';
import { type Container, Mesh, Sprite, type TextureSource, type WebGLRenderer } from 'pixi.js';
import { PackedPicture } from './PackedPicture';
import { pagesOf } from './skeletonOf';

/** Limit in bytes for the pixels of all `PackedPicture`s on the graphics card. */
const MAX_BYTES = 160 * 2 ** 20;

/**
 * Limits the memory of `PackedPicture`s on the graphics card. Removes the pixels of unused ones, and decodes them again
 * when a frame needs them.
 */
export class TextureMemory {
  /**
   * Value of `PackedPicture.unpackedCount` when the memory was last within the limit. No new check is needed until the
   * count changes.
   */
  private checkedCount = 0;

  constructor(private readonly pixi: WebGLRenderer) {}

  /** True if all visible pictures in `stage` can be drawn now. Starts to decode the missing ones. */
  isReadyFor(stage: Container): boolean {
    const unreadyPictures: PackedPicture[] = [];
    for (const picture of PackedPicture.instances)
      if (!picture.isReadyFor(this.pixi.uid)) unreadyPictures.push(picture);
    if (!unreadyPictures.length) return true;
    const visibleSources = sourcesOf(stage);
    const missing = unreadyPictures.filter((picture) => visibleSources.has(picture));
    for (const picture of missing) picture.unpack();
    return missing.every((picture) => picture.isReadyFor(this.pixi.uid));
  }

  /**
   * Called after a frame. If the pictures need more than `MAX_BYTES`, removes the pixels of pictures that the frame did
   * not draw, the least recently used first.
   */
  freeUnused(): void {
    if (this.checkedCount === PackedPicture.unpackedCount) return;
    const readyPictures = [...PackedPicture.instances].filter((picture) => picture.isReadyFor(this.pixi.uid));
    let bytes = readyPictures.reduce((sum, picture) => sum + picture.bytes, 0);
    const unusedPictures = readyPictures.filter(({ usedAt }) => usedAt < this.pixi.gc.now);
    for (const picture of unusedPictures.sort((one, other) => one.usedAt - other.usedAt)) {
      if (bytes <= MAX_BYTES) break;
      bytes -= picture.bytes;
      picture.pack();
    }
    if (bytes <= MAX_BYTES) this.checkedCount = PackedPicture.unpackedCount;
  }
}

function sourcesOf(view: Container, found = new Set<TextureSource>()): ReadonlySet<TextureSource> {
  if (!view.visible) return found;
  if (view instanceof Sprite || view instanceof Mesh) found.add(view.texture.source);
  if (view instanceof Spine) for (const page of pagesOf(view.skeleton.data)) found.add(page);
  for (const child of view.children) sourcesOf(child, found);
  return found;
}
