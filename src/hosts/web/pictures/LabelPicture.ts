import { Sprite as PixiSprite, Texture } from 'pixi.js';
import { HorizontalAlign, type Label, VerticalAlign } from '#engine/components/Label';
import { LabelOutline } from '#engine/components/LabelOutline';
import type { TextLayout } from '#engine/text/layoutText';
import type { PagePicture } from '../PicturePages';
import { paintText } from '../paintText';
import type { Picture, Studio } from './Picture';

export const css = (color: number): string => `#${color.toString(16).padStart(6, '0')}`;
const coloured = /\p{Extended_Pictographic}/u;
/** Keeps corners off the exact middle between two pixels, where rounding would be a matter of luck. */
export const NUDGE = 0.02;

/** A label in a font of the page: painted once per text and style, then one plain rectangle. */
export class LabelPicture implements Picture {
  readonly view: PixiSprite = new PixiSprite({ texture: Texture.EMPTY, roundPixels: true });
  private picture: PagePicture | undefined;

  constructor(
    private readonly label: Label,
    private readonly studio: Studio,
  ) {}

  update(): void {
    const { label, view } = this;
    const { layout } = label;
    view.visible = label.enabled && layout.lines.some((line) => line.text !== '');
    if (!view.visible) return;
    const outline = label.getComponent(LabelOutline);
    // White letters take any colour later without being painted again.
    const tinted = !outline?.enabled && !coloured.test(label.text);
    const density = this.studio.density * enlargement(label);
    const { picture, margin } = paintText(
      this.studio.pages,
      {
        font: label.font,
        fontSize: layout.fontSize,
        lineHeight: layout.lineHeight,
        letterSpacing: label.letterSpacing,
        width: layout.width,
        lines: layout.lines.map(({ text, width }) => [
          {
            text,
            x: alignedX(layout.width, width, label.horizontalAlign),
            color: tinted ? '#ffffff' : css(label.color),
          },
        ]),
        outline: outline?.enabled ? { color: css(outline.color), width: outline.width, drop: outline.drop } : undefined,
      },
      density,
    );
    const former = this.picture;
    this.picture = picture;
    view.texture = picture.texture;
    if (former) this.studio.pages.giveBack(former);
    view.tint = tinted ? label.color : 0xffffff;
    view.scale.set(1 / density);
    const corner = blockCorner(label, layout);
    view.position.set(corner.x - margin + NUDGE / density, corner.y - margin + NUDGE / density);
  }

  destroy(): void {
    this.view.destroy();
    if (this.picture) this.studio.pages.giveBack(this.picture);
  }
}

export type Aligned = Pick<Label, 'node' | 'horizontalAlign' | 'verticalAlign'>;

export function alignedX(room: number, width: number, align: HorizontalAlign): number {
  if (align === HorizontalAlign.Left) return 0;
  return align === HorizontalAlign.Right ? room - width : (room - width) / 2;
}

/** The left top of the block of lines in the node's container. */
export function blockCorner(
  { node, horizontalAlign, verticalAlign }: Aligned,
  layout: TextLayout,
): { x: number; y: number } {
  const { bounds } = node;
  const spare = bounds.height - layout.height;
  const above = verticalAlign === VerticalAlign.Top ? 0 : verticalAlign === VerticalAlign.Bottom ? spare : spare / 2;
  return { x: bounds.x + alignedX(bounds.width, layout.width, horizontalAlign), y: above - bounds.top };
}

/** Texts that stand on enlarged nodes are painted larger, in few steps. */
function enlargement({ node }: { readonly node: Label['node'] }): number {
  const { a, b } = node.worldTransform;
  return Math.min(3, Math.max(1, Math.round(Math.hypot(a, b) * 2) / 2));
}
