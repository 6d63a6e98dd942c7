import { Sprite, Texture } from 'pixi.js';
import type { HorizontalAlign, VerticalAlign } from '#engine/components/Label';
import type { Size } from '#engine/math';
import type { Node } from '#engine/Node';
import type { PagePicture } from '../PicturePages';
import { paintText, type TextBlock } from '../paintText';
import type { PictureContext } from './Picture';

/** Keeps corners off the exact middle between two pixels, where rounding would be a matter of luck. */
const PIXEL_OFFSET = 0.02;
/** Pixels; larger textures are black on some devices. */
const MAX_SIDE = 4096;

export const css = (color: number): string => `#${color.toString(16).padStart(6, '0')}`;

/** How far from the left, or from the top, something stands in a larger room. */
export function aligned(room: number, size: number, align: HorizontalAlign | VerticalAlign): number {
  // Both kinds count from the start: 0 start, 1 middle, 2 end.
  return ((room - size) * align) / 2;
}

interface Aligned {
  readonly node: Node;
  readonly horizontalAlign: HorizontalAlign;
  readonly verticalAlign: VerticalAlign;
}

/** The left top of a block of lines in its node's container. */
export function blockCorner({ node, horizontalAlign, verticalAlign }: Aligned, size: Size): { x: number; y: number } {
  const { bounds } = node;
  return {
    x: bounds.x + aligned(bounds.width, size.width, horizontalAlign),
    y: aligned(bounds.height, size.height, verticalAlign) - bounds.top,
  };
}

/** One plain rectangle that shows a painted block of text, pixel on pixel. */
export class TextSprite extends Sprite {
  private picture: PagePicture | undefined;

  constructor(private readonly studio: PictureContext) {
    super({ texture: Texture.EMPTY, roundPixels: true });
  }

  show(component: Aligned, block: TextBlock, size: Size): void {
    const wanted = this.studio.density * enlargement(component.node);
    const density = Math.min(wanted, MAX_SIDE / Math.max(size.width, size.height, 1));
    const { picture, margin } = paintText(this.studio.pages, block, density);
    const former = this.picture;
    this.picture = picture;
    this.texture = picture.texture;
    if (former) this.studio.pages.release(former);
    this.scale.set(1 / density);
    const corner = blockCorner(component, size);
    this.position.set(corner.x - margin + PIXEL_OFFSET / density, corner.y - margin + PIXEL_OFFSET / density);
  }

  override destroy(): void {
    super.destroy();
    if (this.picture) this.studio.pages.release(this.picture);
    this.picture = undefined;
  }
}

/** Texts that stand on enlarged nodes are painted larger, in few steps. */
function enlargement(node: Node): number {
  const { a, b } = node.worldTransform;
  return Math.min(3, Math.max(1, Math.round(Math.hypot(a, b) * 2) / 2));
}
