import { Sprite, Texture } from 'pixi.js';
import type { HorizontalAlign, VerticalAlign } from '#engine/components/Label';
import type { Size } from '#engine/math';
import type { Node } from '#engine/Node';
import type { PagePicture } from '../PicturePages';
import { paintText, type TextBlock } from '../paintText';
import type { PictureContext } from './Picture';

/**
 * Moves texts by a small part of a pixel, so that no corner is exactly between two pixels. Rounding would be
 * unpredictable there.
 */
const PIXEL_OFFSET = 0.02;
/** Longest side of a painted text block in pixels, because larger textures are black on some devices. */
const MAX_SIDE = 4096;

export const cssColor = (color: number): string => `#${color.toString(16).padStart(6, '0')}`;

/** Returns the distance from the left or top edge of a space to an object that is aligned in it. */
export function aligned(space: number, size: number, align: HorizontalAlign | VerticalAlign): number {
  // Both enums have the values 0 for start, 1 for middle and 2 for end.
  return ((space - size) * align) / 2;
}

interface Aligned {
  readonly node: Node;
  readonly horizontalAlign: HorizontalAlign;
  readonly verticalAlign: VerticalAlign;
}

/** Returns the top left corner of a text block, in the coordinates of its node's container. */
export function blockCorner({ node, horizontalAlign, verticalAlign }: Aligned, size: Size): { x: number; y: number } {
  const { bounds } = node;
  return {
    x: bounds.x + aligned(bounds.width, size.width, horizontalAlign),
    y: aligned(bounds.height, size.height, verticalAlign) - bounds.top,
  };
}

/** Shows a painted text block. */
export class TextSprite extends Sprite {
  private picture: PagePicture | undefined;

  constructor(private readonly pictureContext: PictureContext) {
    super({ texture: Texture.EMPTY, roundPixels: true });
  }

  show(component: Aligned, block: TextBlock, size: Size): void {
    const wantedDensity = this.pictureContext.density * enlargement(component.node);
    const density = Math.min(wantedDensity, MAX_SIDE / Math.max(size.width, size.height, 1));
    const { picture, margin } = paintText(this.pictureContext.pages, block, density);
    const oldPicture = this.picture;
    this.picture = picture;
    this.texture = picture.texture;
    if (oldPicture) this.pictureContext.pages.release(oldPicture);
    this.scale.set(1 / density);
    const corner = blockCorner(component, size);
    this.position.set(corner.x - margin + PIXEL_OFFSET / density, corner.y - margin + PIXEL_OFFSET / density);
  }

  /** Hides the text and releases its picture. */
  clear(): void {
    this.visible = false;
    this.texture = Texture.EMPTY;
    this.releasePicture();
  }

  override destroy(): void {
    super.destroy();
    this.releasePicture();
  }

  private releasePicture(): void {
    if (this.picture) this.pictureContext.pages.release(this.picture);
    this.picture = undefined;
  }
}

/** Returns how much larger a text is painted because its node is scaled: from 1 to 3, in steps of 0.5. */
function enlargement(node: Node): number {
  const { a, b } = node.worldTransform;
  return Math.min(3, Math.max(1, Math.round(Math.hypot(a, b) * 2) / 2));
}
