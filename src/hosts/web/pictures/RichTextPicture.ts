/*
 * Turns the styled pieces of a rich text into rows of runs, which the text sprite paints as one
 * picture. Each run has its own colour, so no tint is used.
 */
import type { RichText } from '#engine/components/RichText';
import type { Picture, PictureContext } from './Picture';
import { aligned, cssColor, TextSprite } from './TextSprite';

/** Draws a text with several styles as one block. */
export class RichTextPicture implements Picture {
  readonly view: TextSprite;

  constructor(
    private readonly richText: RichText,
    pictureContext: PictureContext,
  ) {
    this.view = new TextSprite(pictureContext);
  }

  update(): void {
    const { richText, view } = this;
    const { layout } = richText;
    // This is also true if there are no lines at all. Clearing releases the painted picture, and
    // the sprite stays hidden until the line below shows it again.
    if (!richText.enabled || layout.lines.every((line) => line.pieces.length === 0)) {
      view.clear();
      return;
    }
    view.visible = true;
    const rows = layout.lines.map(({ pieces, width, height }) => {
      // In a block of width 200, a centred line of width 120 starts at 40, so its piece at 30 is
      // painted at 70.
      const left = aligned(layout.width, width, richText.horizontalAlign);
      const runs = pieces.map(({ text, x, fontSize, color, bold, outline }) => ({
        text,
        x: left + x,
        font: bold ? 'title' : richText.font,
        fontSize,
        color: cssColor(color),
        outline: outline && { color: cssColor(outline.color), width: outline.width, drop: 0 },
      }));
      return { height, runs };
    });
    view.show(richText, { letterSpacing: 0, width: layout.width, rows }, layout);
  }

  destroy(): void {
    this.view.destroy();
  }
}
