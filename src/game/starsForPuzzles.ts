import { RoomPuzzleStep } from '#rooms/puzzle/RoomPuzzleDefines';

/** Stars that one choice costs. Each of a room's two puzzles has one wrong choice and one right one. */
const CHOICE_STARS = 10;
const ALL_CHOICES_STARS = 4 * CHOICE_STARS;

/**
 * Returns how many stars a start of the game grants for the choices in a room's puzzles. The first start grants enough
 * for all choices. Later starts only add missing stars, so restarting the game gives no extra stars.
 */
export function starsForPuzzles(stars: number, puzzleId: number, step: RoomPuzzleStep): number {
  if (!puzzleId) return ALL_CHOICES_STARS;
  const choicesMade = 2 * (puzzleId - 1) + Math.max(0, step - RoomPuzzleStep.UNSOLVED);
  return Math.max(0, ALL_CHOICES_STARS - CHOICE_STARS * choicesMade - stars);
}
