import { Spine } from '@esotericsoftware/spine-pixi-v8';
import { type Container, Mesh, Sprite, type TextureSource, type WebGLRenderer } from 'pixi.js';
import { PackedPicture } from './PackedPicture';
import { pagesOf } from './skeletonOf';

/** Bytes that the pixels of all picture files may take; phones with little memory end pages that take much more. */
const MAX_BYTES = 160 * 2 ** 20;

/**
 * Keeps the pixels of what was drawn last, as much as finds room. The rest comes back from its files before the frame
 * that shows it, so nothing is ever drawn without its picture.
 */
export class TextureMemory {
  /** `PackedPicture.unpacked` when all found room. */
  private checkedCount = 0;

  constructor(private readonly pixi: WebGLRenderer) {}

  /** Whether everything that the next frame shows is there; what is not comes now. */
  isReadyFor(stage: Container): boolean {
    const away: PackedPicture[] = [];
    for (const picture of PackedPicture.living) if (!picture.isReadyFor(this.pixi.uid)) away.push(picture);
    if (!away.length) return true;
    const shown = sourcesOf(stage);
    const missing = away.filter((picture) => shown.has(picture));
    for (const picture of missing) picture.unpack();
    return !missing.length;
  }

  /** After a frame: what that one did not draw goes, the oldest first. */
  freeUnused(): void {
    if (this.checkedCount === PackedPicture.unpackedCount) return;
    const held = [...PackedPicture.living].filter((picture) => picture.isReadyFor(this.pixi.uid));
    let bytes = held.reduce((sum, picture) => sum + picture.bytes, 0);
    const idle = held.filter(({ usedAt }) => usedAt < this.pixi.gc.now);
    for (const picture of idle.sort((one, other) => one.usedAt - other.usedAt)) {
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
