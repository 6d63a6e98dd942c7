/*
 * Checks the gift for the first start, where riddle is 0, and for later ones.
 */
import { expect, it } from 'vitest';
import { RoomPuzzleStep } from '#rooms/puzzle/RoomPuzzleDefines';
import { starsForRiddles } from './starsForRiddles';

const { ERROR, SOLVED, UNKNOWN, UNSOLVED } = RoomPuzzleStep;

// Riddle 2 means that two choices are behind the player: 40 - 20 = 20 may still be needed, and 5
// are there, so 15 are added.
it.each([
  ['the first start pays for all riddles', 0, 0, UNKNOWN, 40],
  ['whoever brings stars keeps them', 55, 0, UNKNOWN, 40],
  ['starting again brings nothing', 40, 1, UNSOLVED, 0],
  ['nor does it between two riddles', 30, 1, SOLVED, 0],
  ['whoever lacks stars gets what the rest may cost', 5, 1, ERROR, 25],
  ['and no more than that', 5, 2, UNSOLVED, 15],
])('%s', (_, stars, riddle, step, gift) => {
  expect(starsForRiddles(stars, riddle, step)).toBe(gift);
});
