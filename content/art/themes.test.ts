import { expect, it } from 'vitest';
import { grounds } from './themes';

/**
 * The gap between the counter and the board shows the lowest `ABOVE` pixels of a tile, and the top `BELOW` pixels of
 * the next one.
 */
const [ABOVE, BELOW] = [6, 4];
const TILE = 288;

it('shows no cut-off emoji in the gap between the counter and the board', () => {
  const cut = Object.entries(grounds).flatMap(([theme, { things }]) =>
    things.filter(([, , y, size]) => y - size / 2 < BELOW || y + size / 2 > TILE - ABOVE).map(([code]) => theme + code),
  );
  expect(cut).toEqual([]);
});
