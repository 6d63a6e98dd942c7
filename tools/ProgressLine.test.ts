/*
 * Sends the same calls to a terminal and to a log, and compares all that was written.
 */
import { expect, test } from 'vitest';
import { ProgressLine } from './ProgressLine';

test.each([
  [true, '\r1 of 3\x1b[K\r2 of 3\x1b[K\n'],
  [false, '1 of 3\n'],
])('updates its line in a terminal (%s), and writes few lines to a log', (isTTY, expected) => {
  let written = '';
  const write = (words: string | Uint8Array) => {
    written += words;
    return true;
  };
  const line = new ProgressLine({ isTTY, write });
  // Both calls fall within ten seconds, so the log keeps the first.
  for (const count of [1, 2]) line.show(`${count} of 3`);
  line.end();
  expect(written).toBe(expected);
});
