/** Types for opentype.js, because the package has none. */
declare module 'opentype.js' {
  // The type decides which coordinates are set: M and L have only x and y, Q adds x1 and y1, C
  // also x2 and y2, and Z has none.
  export interface PathCommand {
    readonly type: 'M' | 'L' | 'C' | 'Q' | 'Z';
    readonly x1?: number;
    readonly y1?: number;
    readonly x2?: number;
    readonly y2?: number;
    readonly x?: number;
    readonly y?: number;
  }
  export interface Path {
    readonly commands: readonly PathCommand[];
    getBoundingBox(): { readonly x1: number; readonly y1: number; readonly x2: number; readonly y2: number };
  }
  export interface Glyph {
    readonly index: number;
    readonly advanceWidth: number;
  }
  export interface Font {
    /**
     * Glyph widths are in these units: with 1000 per em, a width of 500 at size 20 gives 10.
     */
    readonly unitsPerEm: number;
    readonly ascender: number;
    readonly descender: number;
    getPath(text: string, x: number, y: number, size: number): Path;
    getAdvanceWidth(text: string, size: number): number;
    /**
     * Gives the glyph with index 0 for a letter that the font lacks.
     */
    charToGlyph(letter: string): Glyph;
    hasChar(letter: string): boolean;
  }
  const opentype: { parse(buffer: ArrayBufferLike): Font };
  export default opentype;
}
