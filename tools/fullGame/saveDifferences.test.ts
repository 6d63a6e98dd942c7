/*
 * Compares small hand-made boards to check which differences between two saves are reported and
 * which are ignored.
 */
import { expect, test } from 'vitest';
import { findMissedChanges } from './saveDifferences';

const board = (bubbles: readonly string[], ...things: readonly string[]) => ({
  boardData: {
    grids: things.map((id, x) => (id ? { x, item: { id, state: 1 } } : { x })),
    bubbles: bubbles.map((id) => ({ id })),
  },
});

// In the first row, bubble a vanishes and 10215 fills the empty cell, yet 0 differences remain.
test.each([
  ['none after a bubble has burst', board(['a', 'b'], '10001', ''), board(['b'], '10001', '10215'), 0],
  ['a new item', board([], '10001', ''), board([], '10001', '10001'), 1],
  ['a lost item', board([], '10215'), board([], ''), 1],
])('finds the right differences between an old page and a new one: %s', (_what, stayed, fresh, missed) => {
  expect(findMissedChanges(stayed, fresh)).toHaveLength(missed);
});
