import { guideManager } from '#common/guides';
import { engine } from '#engine/Engine';
import { clockRuns } from '../boardMoments';
import { BoardController } from './BoardController';

/* For windows that open by themselves over a board. */

/** The player is in the middle of a move: it must not land on a window. */
export const isMoving = (): boolean => engine.touches.isTouched;

/** Hints for idle hands make way for a window. True when no other guide speaks to the player, and no clock runs. */
export function hushHints(): boolean {
  if (clockRuns.ask()) return false;
  BoardController.getCurBoard()?.prompts.endGuides();
  return !guideManager()?.isExecuting();
}

/** Seconds: about as long as a short visit, for which one window that explains something is enough. */
const VISIT = 480;
let lastWindow: number | undefined;

/** A window has opened by itself. */
export function noteWindow(): void {
  lastWindow = engine.time;
}

/** What can be explained as well another time waits for a visit in which nothing else has opened by itself. */
export const hadWindow = (): boolean =>
  lastWindow !== undefined && engine.time >= lastWindow && engine.time - lastWindow < VISIT;
