import { expect, it } from 'vitest';
import { grounds } from './themes';

/**
 * In the gap between the counter and the board, the border between two background tiles is visible: the lowest `ABOVE`
 * pixels of one tile, and the top `BELOW` pixels of the next.
 */
const [ABOVE, BELOW] = [6, 4];
const TILE = 288;

it('shows no cut-off emoji in the gap between the counter and the board', () => {
  const cut = Object.entries(grounds).flatMap(([theme, { things }]) =>
    things.filter(([, , y, size]) => y - size / 2 < BELOW || y + size / 2 > TILE - ABOVE).map(([code]) => theme + code),
  );
  expect(cut).toEqual([]);
});
