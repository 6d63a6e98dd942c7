/*
 * Compares the gift with a table of stars held, puzzle number and step.
 */
import { expect, it } from 'vitest';
import { RoomPuzzleStep } from '#rooms/puzzle/RoomPuzzleDefines';
import { starsForPuzzles } from './starsForPuzzles';

const { ERROR, SOLVED, UNKNOWN, UNSOLVED } = RoomPuzzleStep;

// At puzzle 1, ERROR means that one choice has been made. Three are left for 30 stars, and a
// player with 5 gets 25.
it.each([
  ['the first start gives stars for all puzzles', 0, 0, UNKNOWN, 40],
  ['the first start gives them even if the player has stars', 55, 0, UNKNOWN, 40],
  ['a later start gives nothing if the player has enough', 40, 1, UNSOLVED, 0],
  ['a later start gives nothing between the two puzzles', 30, 1, SOLVED, 0],
  ['a player without enough stars gets what the remaining choices may cost', 5, 1, ERROR, 25],
  ['a later start gives not more than the remaining choices may cost', 5, 2, UNSOLVED, 15],
])('%s', (_, stars, riddle, step, gift) => {
  expect(starsForPuzzles(stars, riddle, step)).toBe(gift);
});
