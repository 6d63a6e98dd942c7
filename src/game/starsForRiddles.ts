import { RoomPuzzleStep } from '#rooms/puzzle/RoomPuzzleDefines';

/** A choice costs so much, and each of a room's two riddles has a wrong one and a right one. */
const CHOICE = 10;
const PRICE = 4 * CHOICE;

/**
 * The first start before a room's riddles brings the stars for all their choices, whatever the player has; a later one
 * only what he lacks for those that are left. So starting again is no source of stars.
 */
export function starsForRiddles(stars: number, riddle: number, step: RoomPuzzleStep): number {
  if (!riddle) return PRICE;
  const made = 2 * (riddle - 1) + Math.max(0, step - RoomPuzzleStep.UNSOLVED);
  return Math.max(0, PRICE - CHOICE * made - stars);
}
