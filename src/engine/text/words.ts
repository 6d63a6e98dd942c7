/** No line starts with these. */
const CLOSING_PUNCTUATION = '，。！？、；：”’）》」』…%,.!?;:)]}';

/**
 * The pieces between which a line may break: Chinese breaks anywhere, latin words and numbers stay whole where they
 * fit, and closing marks stay with what they close.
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
