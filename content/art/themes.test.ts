import { expect, it } from 'vitest';
import { grounds } from './themes';

/** Of a tile, which repeats: so much of its upper and lower edge shows between counter and board. */
const [ABOVE, BELOW] = [6, 4];
const TILE = 288;

it('no thing on a cloth looks out in part between counter and board', () => {
  const cut = Object.entries(grounds).flatMap(([theme, { things }]) =>
    things.filter(([, , y, size]) => y - size / 2 < BELOW || y + size / 2 > TILE - ABOVE).map(([code]) => theme + code),
  );
  expect(cut).toEqual([]);
});
