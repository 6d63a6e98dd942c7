/** Chinese letters and full-width punctuation begin after this character. */
const LAST_NARROW_LETTER = 0x2e7f;
/** Width of a narrow letter as a fraction of the font size. */
const NARROW_WIDTH = 0.58;

/** Estimates the width of a text without its font. */
export function estimateTextWidth(text: string, fontSize: number): number {
  let width = 0;
  for (const letter of text) width += letter.charCodeAt(0) > LAST_NARROW_LETTER ? fontSize : fontSize * NARROW_WIDTH;
  return width;
}
