import { expect, test } from 'vitest';
import { findMissedChanges } from './saveDifferences';

const board = (bubbles: readonly string[], ...things: readonly string[]) => ({
  boardData: {
    grids: things.map((id, x) => (id ? { x, item: { id, state: 1 } } : { x })),
    bubbles: bubbles.map((id) => ({ id })),
  },
});

test.each([
  ['a bubble that burst meanwhile', board(['a', 'b'], '10001', ''), board(['b'], '10001', '10215'), 0],
  ['a thing that came meanwhile', board([], '10001', ''), board([], '10001', '10001'), 1],
  ['a thing that is gone', board([], '10215'), board([], ''), 1],
])('%s, between a page that was left open and a fresh one', (_what, stayed, fresh, missed) => {
  expect(findMissedChanges(stayed, fresh)).toHaveLength(missed);
});
