import { estimateTextWidth } from '../estimateTextWidth';
import { cssFont, faceOf, measureWidth, useExactWidths } from './fonts';
import type { PagePicture, PicturePages } from './PicturePages';

export interface TextOutline {
  readonly color: string;
  readonly width: number;
  /** Distance from the outline down to its second copy, in design units. 0 if there is no second copy. */
  readonly drop: number;
}

/** A part of a line with one style. */
export interface TextRun {
  readonly text: string;
  /** Distance from the left edge of the block, in design units. */
  readonly x: number;
  readonly font: string;
  readonly fontSize: number;
  readonly color: string;
  readonly outline?: TextOutline | undefined;
}

export interface TextRow {
  readonly height: number;
  readonly runs: readonly TextRun[];
}

export interface TextBlock {
  readonly letterSpacing: number;
  readonly width: number;
  readonly rows: readonly TextRow[];
}

export interface TextPicture {
  readonly picture: PagePicture;
  /** Space between the text block and the edges of the picture, in design units. */
  readonly margin: number;
}

/** Accents and descenders may reach beyond the line by this fraction of the font size. */
const OVERHANG = 0.15;

/**
 * Returns the picture of a text block. Blocks with the same content share one picture. `density` is in pixels per
 * design unit.
 */
export function paintText(pages: PicturePages, block: TextBlock, density: number): TextPicture {
  const { letterSpacing, width, rows } = block;
  const reach = (run: TextRun) => (run.outline ? run.outline.width + run.outline.drop : 0) + run.fontSize * OVERHANG;
  // Rounded to whole pixels, so that the block starts at the edge of a pixel.
  const margin = Math.ceil(Math.max(0, ...rows.flatMap(({ runs }) => runs.map(reach))) * density) / density;
  const height = rows.reduce((sum, row) => sum + row.height, 0);
  const key = JSON.stringify([density, letterSpacing, rows]);
  const picture = pages.acquire(
    key,
    (width + margin * 2) * density,
    (height + margin * 2) * density,
    (context, x, y) => {
      context.translate(x, y);
      context.scale(density, density);
      context.textBaseline = 'alphabetic';
      context.textAlign = 'left';
      context.lineJoin = 'round';
      useExactWidths(context);
      let top = margin;
      for (const row of rows) {
        writeRow(context, row, top, margin, letterSpacing, density);
        top += row.height;
      }
    },
  );
  return { picture, margin };
}

/** Paints all outlines of a row first, and its letters above them. */
function writeRow(
  context: CanvasRenderingContext2D,
  { height, runs }: TextRow,
  top: number,
  left: number,
  spacing: number,
  density: number,
): void {
  const largest = runs.reduce((one, other) => (other.fontSize > one.fontSize ? other : one), runs[0] ?? EMPTY_RUN);
  const middle = top + height / 2 + faceOf(largest.font).middle * largest.fontSize;
  // Horizontal strokes are sharp if the baseline is on a whole pixel.
  const baseline = Math.round(middle * density) / density;
  for (const { text, x, font, fontSize, outline } of runs) {
    if (!outline) continue;
    context.font = cssFont(font, fontSize);
    context.lineWidth = outline.width * 2;
    context.strokeStyle = outline.color;
    for (const offsetY of outline.drop ? [outline.drop, 0] : [0]) {
      drawLetters(context, text, fontSize, spacing, (part, offset) =>
        context.strokeText(part, left + x + offset, baseline + offsetY),
      );
    }
  }
  for (const { text, x, font, fontSize, color } of runs) {
    context.font = cssFont(font, fontSize);
    context.fillStyle = color;
    drawLetters(context, text, fontSize, spacing, (part, offset) =>
      context.fillText(part, left + x + offset, baseline),
    );
  }
}

const EMPTY_RUN: TextRun = { text: '', x: 0, font: 'body', fontSize: 0, color: '' };

function drawLetters(
  context: CanvasRenderingContext2D,
  text: string,
  fontSize: number,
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
    offset += (measureWidth(context, letter) ?? estimateTextWidth(letter, fontSize)) + spacing;
  }
}
