/** Lines do not break before these characters. */
const CLOSING_PUNCTUATION = '，。！？、；：”’）》」』】…%,.!?;:)]}';

/**
 * Splits a line into words (English letters and digits), numbers such as 1.5%, and single other characters, such as
 * Chinese ones. A word that is wider than `width` is split into its characters, too.
 */
export function splitAtBreaks(line: string, width: number, measure: (text: string) => number): string[] {
  const words: string[] = [];
  for (const word of line.match(/[A-Za-z0-9]+(?:\.\d+)*%?|./gsu) ?? []) {
    if (word.length > 1 && measure(word) > width) words.push(...word);
    else words.push(word);
  }
  return words;
}

export const isClosingPunctuation = (word: string): boolean => CLOSING_PUNCTUATION.includes(word);
