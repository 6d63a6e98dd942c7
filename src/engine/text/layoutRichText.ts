import type { TextMeasurer } from '../Host';

/** A piece of a line in one style. */
export interface RichPiece {
  readonly text: string;
  /** From the left of its line. */
  readonly x: number;
  readonly width: number;
  readonly fontSize: number;
  readonly color: number;
  readonly bold: boolean;
  readonly outline: { readonly color: number; readonly width: number } | undefined;
}

export interface RichLine {
  readonly pieces: readonly RichPiece[];
  readonly width: number;
  /** All pieces of a line stand on one baseline, which the largest letters put into the middle of this. */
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
  readonly maxWidth: number;
  readonly measurer: TextMeasurer;
}

export function layoutRichText(_text: string, _options: RichOptions): RichLayout {
  return { lines: [], width: 0, height: 0 };
}
