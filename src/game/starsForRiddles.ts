import { RoomPuzzleStep } from '#rooms/puzzle/RoomPuzzleDefines';

/** Stars for one choice. Each of a room's two puzzles has one wrong choice and one right one. */
const CHOICE_STARS = 10;
const ALL_CHOICES_STARS = 4 * CHOICE_STARS;

/**
 * Returns the stars that the player gets for the puzzles of a room. The first start gives enough for all choices, and
 * later starts only add what is missing. So restarting the game gives no extra stars.
 */
export function starsForRiddles(stars: number, riddle: number, step: RoomPuzzleStep): number {
  if (!riddle) return ALL_CHOICES_STARS;
  const made = 2 * (riddle - 1) + Math.max(0, step - RoomPuzzleStep.UNSOLVED);
  return Math.max(0, ALL_CHOICES_STARS - CHOICE_STARS * made - stars);
}
