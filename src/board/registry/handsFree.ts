import { guideManager } from '#common/guides';
import { engine } from '#engine/Engine';
import { BoardController } from './BoardController';

/* For windows that open by themselves over a board. */

/** The player is in the middle of a move: it must not land on a window. */
export const isMoving = (): boolean => engine.touches.isTouched;

/** Hints for idle hands make way for a window. True when no other guide speaks to the player. */
export function hushHints(): boolean {
  BoardController.getCurBoard()?.prompts.endGuides();
  return !guideManager()?.isExecuting();
}
