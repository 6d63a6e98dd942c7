/*
 * Breaks text with mixed styles into lines and computes where each piece goes. The parsed pieces
 * are split into words, which fill a line until the next one no longer fits. Words of the same
 * style are joined into runs, and a second pass measures these runs to get the final positions and
 * the line heights.
 */
import type { TextMeasurer } from '../Host';
import { parseRichText, type RichStyle } from './parseRichText';
import { isClosingPunctuation, splitAtBreaks } from './words';

/** A part of a line that has one style. */
export interface RichPiece extends RichStyle {
  readonly text: string;
  /** Distance from the left edge of the line. */
  readonly x: number;
  readonly width: number;
}

export interface RichLine {
  readonly pieces: readonly RichPiece[];
  readonly width: number;
  /** Height of the line. Letters that are larger than the normal font size increase it. */
  readonly height: number;
}

export interface RichLayout {
  readonly lines: readonly RichLine[];
  readonly width: number;
  readonly height: number;
}

export interface RichOptions {
  readonly font: string;
  readonly fontSize: number;
  readonly lineHeight: number;
  readonly color: number;
  /** Width at which lines break. 0 for no limit. */
  readonly maxWidth: number;
  readonly measurer: TextMeasurer;
}

interface TextSpan {
  readonly style: RichStyle;
  text: string;
}

export function layoutRichText(text: string, options: RichOptions): RichLayout {
  const { font, fontSize, lineHeight, color, measurer } = options;
  // With an infinite width the test for a full line never succeeds, so only line breaks in the
  // text start new lines.
  const maxLineWidth = options.maxWidth > 0 ? options.maxWidth : Number.POSITIVE_INFINITY;
  const widthOf = (piece: string, style: RichStyle): number =>
    measurer.width(piece, {
      font: style.bold ? 'title' : font,
      size: style.fontSize,
      lineHeight,
      bold: true,
      letterSpacing: 0,
    });

  // Starts with one empty line, so even a text without letters has the height of a line.
  const lines: TextSpan[][] = [[]];
  let used = 0;
  const breakLine = (): void => {
    lines.push([]);
    used = 0;
  };
  const appendWord = (word: string, style: RichStyle): void => {
    const run = lines.at(-1)?.at(-1);
    // Compares the style objects by identity. Words from one parsed piece share their style object
    // and become one run.
    if (run?.style === style) run.text += word;
    else lines.at(-1)?.push({ style, text: word });
  };
  for (const { text: piece, style } of parseRichText(text, { bold: false, fontSize, color, outline: undefined })) {
    piece.split('\n').forEach((part, index) => {
      if (index > 0) breakLine();
      for (const word of maxLineWidth === Number.POSITIVE_INFINITY
        ? [part]
        : splitAtBreaks(part, maxLineWidth, (each) => widthOf(each, style))) {
        const width = widthOf(word, style);
        // The first word of a line is placed even if it is too wide, which avoids an empty line
        // before it. Closing punctuation stays with the word before it and may go past the limit.
        // The 0.01 absorbs rounding: with a limit of 100 and 80 used, a word of 20.005 still fits,
        // one of 21 does not.
        if (used > 0 && used + width > maxLineWidth + 0.01 && !isClosingPunctuation(word)) {
          breakLine();
          // A space that would start the new line is dropped. Spaces after a line break in the
          // text are kept.
          if (word === ' ') continue;
        }
        appendWord(word, style);
        used += width;
      }
    });
  }

  const richLines = lines.map((runs): RichLine => {
    let x = 0;
    const pieces = runs.flatMap(({ text: piece, style }) => {
      if (!piece) return [];
      // Measures the joined run again, because its width can differ from the sum of its words.
      const width = widthOf(piece, style);
      const left = x;
      x += width;
      return [{ ...style, text: piece, x: left, width }];
    });
    // Includes the normal size, so small letters never make a line lower. With a font size of 24,
    // a line height of 30 and letters of 48, the line is 30 × 48 / 24 = 60 high.
    const largest = Math.max(fontSize, ...pieces.map((piece) => piece.fontSize));
    return { pieces, width: x, height: (lineHeight * largest) / fontSize };
  });
  return {
    lines: richLines,
    width: Math.max(0, ...richLines.map((line) => line.width)),
    height: richLines.reduce((sum, line) => sum + line.height, 0),
  };
}
