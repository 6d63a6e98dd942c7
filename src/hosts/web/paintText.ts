import { cssFont, exactLetters, faceOf } from './fonts';
import type { PagePicture, PicturePages } from './PicturePages';

/** A piece of a line in one style. */
export interface TextRun {
  readonly text: string;
  /** From the left of the block, in design units. */
  readonly x: number;
  readonly color: string;
}

export interface TextBlock {
  readonly font: string;
  readonly fontSize: number;
  readonly lineHeight: number;
  readonly letterSpacing: number;
  readonly width: number;
  readonly lines: readonly (readonly TextRun[])[];
  readonly outline?: { readonly color: string; readonly width: number; readonly drop: number } | undefined;
}

export interface TextPicture {
  readonly picture: PagePicture;
  /** How far the picture reaches over the block, in design units. */
  readonly margin: number;
}

/** Accents and descenders may leave the line box by this much of the font size. */
const OVERHANG = 0.15;

/** Paints a block of text once for all who show the same one. `density`: pixels for one design unit. */
export function paintText(pages: PicturePages, block: TextBlock, density: number): TextPicture {
  const { font, fontSize, lineHeight, letterSpacing, width, lines, outline } = block;
  const reach = outline ? outline.width + outline.drop : 0;
  // Whole pixels, so that the block starts on one.
  const margin = Math.ceil((reach + fontSize * OVERHANG) * density) / density;
  const height = lineHeight * lines.length;
  const key = JSON.stringify([font, fontSize, lineHeight, letterSpacing, density, outline, lines]);
  const picture = pages.show(key, (width + margin * 2) * density, (height + margin * 2) * density, (context, x, y) => {
    context.translate(x, y);
    context.scale(density, density);
    context.font = cssFont(font, fontSize);
    context.textBaseline = 'alphabetic';
    context.textAlign = 'left';
    exactLetters(context);
    const write = (draw: (text: string, x: number, y: number) => void, lower: number, color?: string) => {
      lines.forEach((runs, line) => {
        // The baseline on a whole pixel keeps flat strokes sharp.
        const middle = margin + (line + 0.5) * lineHeight + faceOf(font).middle * fontSize + lower;
        const baseline = Math.round(middle * density) / density;
        for (const run of runs) {
          context.fillStyle = color ?? run.color;
          spread(context, run.text, letterSpacing, (text, offset) => draw(text, margin + run.x + offset, baseline));
        }
      });
    };
    if (outline) {
      context.lineJoin = 'round';
      context.lineWidth = outline.width * 2;
      context.strokeStyle = outline.color;
      const stroke = (text: string, left: number, base: number) => context.strokeText(text, left, base);
      if (outline.drop) write(stroke, outline.drop);
      write(stroke, 0);
    }
    write((text, left, base) => context.fillText(text, left, base), 0);
  });
  return { picture, margin };
}

function spread(
  context: CanvasRenderingContext2D,
  text: string,
  spacing: number,
  draw: (text: string, offset: number) => void,
): void {
  if (!spacing) {
    draw(text, 0);
    return;
  }
  let offset = 0;
  for (const letter of text) {
    draw(letter, offset);
    offset += context.measureText(letter).width + spacing;
  }
}
