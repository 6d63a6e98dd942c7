/*
 * Checks that a steady rise and a single jump are both reported as growth, but that only the jump
 * counts as grown once.
 */
import { expect, test } from 'vitest';
import { findGrowth, hasGrownOnce } from './growthChecks';

const sizes = (at: (visit: number) => number) => Array.from({ length: 14 }, (_, visit) => ({ save: at(visit) }));

// With 14 samples, visits 4 to 9 are compared with 10 to 13. A jump at visit 7 leaves the lower
// median of the middle at 10,000, so it is still found.
test.each([
  { what: 'grows with every visit', at: (visit: number) => 10_000 + 2000 * visit, settled: false },
  { what: 'has a new record since the middle', at: (visit: number) => (visit < 7 ? 10_000 : 17_000), settled: true },
  { what: 'has a new record at last', at: (visit: number) => (visit < 10 ? 10_000 : 17_000), settled: true },
])('tells if a save has grown only once: $what', ({ at, settled }) => {
  const samples = sizes(at);
  expect(findGrowth(samples, { save: 1.2 })).toEqual(['save']);
  expect(hasGrownOnce(samples, 'save')).toBe(settled);
});
