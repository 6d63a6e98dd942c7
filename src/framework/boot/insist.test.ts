/*
 * Checks that a failing step is repeated until it succeeds or its tries are used up, with a
 * callback that retries at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { connectPorts, resetPorts } from '../ports';
import { insist } from './insist';

beforeEach(() => connectPorts({ log: () => undefined }));
afterEach(resetPorts);

// With 3 failures in 3 tries, the last error is thrown without being told, so `told` is 2.
test.each([
  { lost: 2, tries: 3, end: 'room', told: 2 },
  { lost: 3, tries: 3, end: 'The line is gone.', told: 2 },
])('what fails $lost times of $tries ends with "$end"', async ({ lost, tries, end, told }) => {
  let left = lost;
  const step = async () => {
    if (left-- > 0) throw new Error('The line is gone.');
    return 'room';
  };
  const tell = vi.fn((_error: unknown, retry: () => void) => retry());
  expect(await insist(step, tell, tries).catch((error: Error) => error.message)).toBe(end);
  expect(tell).toHaveBeenCalledTimes(told);
});
