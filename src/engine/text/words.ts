/** A line must not start with these characters. */
const CLOSING_PUNCTUATION = '，。！？、；：”’）》」』…%,.!?;:)]}';

/**
 * Splits a line into pieces between which it can break. Chinese text can break after each character. Latin words and
 * numbers are only split if they are wider than `width`.
 */
export function splitAtBreaks(line: string, width: number, measure: (text: string) => number): string[] {
  const words: string[] = [];
  for (const word of line.match(/[A-Za-z0-9]+|./gsu) ?? []) {
    if (word.length > 1 && measure(word) > width) words.push(...word);
    else words.push(word);
  }
  return words;
}

export const isClosingPunctuation = (word: string): boolean => CLOSING_PUNCTUATION.includes(word);
