/*
 * Turns a text into measured lines and the size of the whole block. The text is split at its line
 * breaks first. Then overflow 1 scales all lines down together and cuts what is still too wide,
 * overflow 0 keeps the lines as they are, and other values wrap them. One measuring function, for
 * the bitmap font or for the measurer, serves all these ways, and createLayout measures the final
 * lines with it.
 */
import type { BitmapFont } from '../assets/assets';
import type { TextMeasurer } from '../Host';
import { isClosingPunctuation, splitAtBreaks } from './words';

export interface TextLine {
  readonly text: string;
  readonly width: number;
}

export interface TextLayout {
  readonly lines: readonly TextLine[];
  /** Font size with which the text is drawn. Smaller than in the options if the text was scaled down. */
  readonly fontSize: number;
  readonly lineHeight: number;
  readonly width: number;
  readonly height: number;
}

export interface LayoutOptions {
  readonly font: string;
  readonly fontSize: number;
  readonly lineHeight: number;
  readonly letterSpacing: number;
  /** A value of `Overflow`. */
  readonly overflow: number;
  readonly width: number;
  readonly measurer: TextMeasurer;
  readonly bitmapFont?: BitmapFont | undefined;
}

/** Smallest factor by which a text that is too wide is scaled down. If it is still too wide, it is cut off. */
const MIN_SHRINK_RATIO = 0.85;

export function layoutText(text: string, options: LayoutOptions): TextLayout {
  const { fontSize, lineHeight, overflow, width } = options;
  const measure = measureWith(options);
  const lines = text.split('\n');
  // A width of 0 or less sets no limit: the lines are neither shrunk nor wrapped.
  if (overflow === 1 && width > 0) return shrink(lines, options, measure);
  const broken = overflow === 0 || width <= 0 ? lines : lines.flatMap((line) => breakLine(line, width, measure));
  return createLayout(broken, fontSize, lineHeight, measure);
}

function measureWith({ font, fontSize, lineHeight, letterSpacing, measurer, bitmapFont }: LayoutOptions) {
  if (bitmapFont) {
    const ratio = fontSize / bitmapFont.size;
    return (text: string): number => {
      let width = 0;
      // A letter that the bitmap font lacks adds only the letter spacing.
      for (const letter of text) width += (bitmapFont.advance.get(letter) ?? 0) * ratio + letterSpacing;
      return width;
    };
  }
  const style = { font, size: fontSize, lineHeight, bold: true, letterSpacing };
  return (text: string): number => (text ? measurer.width(text, style) : 0);
}

function shrink(lines: readonly string[], options: LayoutOptions, measure: (text: string) => number): TextLayout {
  const widest = Math.max(...lines.map(measure));
  // For a width of 170, a widest line of 180 gives the ratio 0.944 and a limit of 180, so nothing
  // is cut. A widest line of 250 gives 0.85 and a limit of 200, so it is cut.
  const ratio = Math.min(1, Math.max(MIN_SHRINK_RATIO, options.width / Math.max(1, widest)));
  const maxWidth = options.width / ratio;
  const cut = lines.map((line) => {
    // The tolerance keeps a rounding error in the division from cutting a line that fits exactly.
    if (measure(line) <= maxWidth + 0.01) return line;
    const letters = [...line];
    while (letters.length && measure(`${letters.join('')}…`) > maxWidth) letters.pop();
    return `${letters.join('')}…`;
  });
  return createLayout(cut, options.fontSize * ratio, options.lineHeight * ratio, (text) => measure(text) * ratio);
}

function breakLine(line: string, width: number, measure: (text: string) => number): string[] {
  const lines: string[] = [];
  let current = '';
  for (const word of splitAtBreaks(line, width, measure)) {
    // The first word is taken even if it is too wide, and closing punctuation may stick out beyond
    // the width.
    if (!current || measure(current + word) <= width || isClosingPunctuation(word)) {
      current += word;
      continue;
    }
    lines.push(current);
    // A space at the break is dropped, so the next line does not begin with it.
    current = word === ' ' ? '' : word;
  }
  // An empty line yields one empty string, so blank lines keep their height.
  lines.push(current);
  return lines;
}

function createLayout(
  lines: readonly string[],
  fontSize: number,
  lineHeight: number,
  measure: (text: string) => number,
): TextLayout {
  const measured = lines.map((text) => ({ text, width: measure(text) }));
  return {
    lines: measured,
    fontSize,
    lineHeight,
    width: Math.max(0, ...measured.map((line) => line.width)),
    height: lineHeight * lines.length,
  };
}
