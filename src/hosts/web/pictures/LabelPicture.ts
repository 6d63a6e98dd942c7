/*
 * Turns the laid out lines of a label into a text block with one run per line, and lets the text
 * sprite paint and place it. Colour goes either into the tint or into the painted letters, never
 * both.
 */
import type { Label } from '#engine/components/Label';
import { LabelOutline } from '#engine/components/LabelOutline';
import type { Picture, PictureContext } from './Picture';
import { aligned, cssColor, TextSprite } from './TextSprite';

/**
 * Pictographs have colours of their own, which a tint would change. The same is true of an
 * outline, so such texts are painted in their real colour.
 */
const coloured = /\p{Extended_Pictographic}/u;

/** Draws a label with a normal font. `DigitsPicture` draws labels with bitmap fonts. */
export class LabelPicture implements Picture {
  readonly view: TextSprite;

  constructor(
    private readonly label: Label,
    pictureContext: PictureContext,
  ) {
    this.view = new TextSprite(pictureContext);
  }

  update(): void {
    const { label, view } = this;
    const { layout, font } = label;
    view.visible = label.enabled && layout.lines.some((line) => line.text !== '');
    if (!view.visible) return;
    const border = label.getComponent(LabelOutline);
    const outline = border?.enabled
      ? { color: cssColor(border.color), width: border.width, drop: border.drop }
      : undefined;
    // White letters can be tinted, so that a new colour needs no new painting.
    const tinted = !outline && !coloured.test(label.text);
    const color = tinted ? '#ffffff' : cssColor(label.color);
    view.tint = tinted ? label.color : 0xffffff;
    const rows = layout.lines.map(({ text, width }) => {
      // This x is within the block. The sprite then places the whole block on the node.
      const x = aligned(layout.width, width, label.horizontalAlign);
      return { height: layout.lineHeight, runs: [{ text, x, font, fontSize: layout.fontSize, color, outline }] };
    });
    view.show(label, { letterSpacing: label.letterSpacing, width: layout.width, rows }, layout);
  }

  destroy(): void {
    this.view.destroy();
  }
}
