import { guideManager } from '#common/guides';
import { engine } from '#engine/Engine';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/time/TimerManager';
import { ViewManager } from '#framework/views/ViewManager';
import { isPlayerBusy } from '../boardMoments';
import { BoardController } from './BoardController';

/* This file checks if a window may open automatically now. */

/** Seconds between two checks whether the player still touches the screen. */
const MOVE_CHECK_SECONDS = 0.5;

/** True while a touch is in progress, and for a moment after it. */
export const isMoving = (): boolean =>
  Entry.getManager(ViewManager)?.touchGuard.isPlayerTouching ?? engine.touches.isTouched;

/** Calls `next` at once if `isMoving()` is false. Otherwise checks again later. */
export function runAfterMove(next: () => void): void {
  if (isMoving()) Entry.getManager(TimerManager)?.delayCall(MOVE_CHECK_SECONDS, () => runAfterMove(next));
  else next();
}

/**
 * True if a window would not disturb the player now. `windowBoard` is the board that the window belongs to. On the chef's
 * board, only its own windows may open.
 */
export const isPlayerIdle = (windowBoard?: BoardType): boolean =>
  !isMoving() && !isPlayerBusy.ask() && (!BoardController.isInChefBoard() || windowBoard === BoardType.CHEF);

/**
 * True if a window may open automatically. False while the player is busy, or while a transition, a tutorial or another
 * window with a mask is visible. Ends the hints for idle players, so call it directly before the window opens.
 */
export function canOpenWindowNow(windowBoard?: BoardType): boolean {
  const isCovered = Entry.getManager(ViewManager)?.isCovered === true;
  const isCurtainDown = Entry.getController('AnimationViewController')?.curtainAnimating === true;
  return isPlayerIdle(windowBoard) && !isCovered && !isCurtainDown && endIdleHints();
}

/** Ends the hints for idle players. Returns true if no other tutorial is running. */
export function endIdleHints(): boolean {
  BoardController.getCurBoard()?.prompts.endGuides();
  return !guideManager()?.isExecuting();
}

/**
 * About the length of a short visit. After an automatic window, `hasShownAutomaticWindow()` stays true for this time.
 */
const VISIT_SECONDS = 480;
let lastWindow: { readonly game: Entry | undefined; readonly time: number } | undefined;

/** Call this when a window has opened automatically. `hasShownAutomaticWindow()` is then true for `VISIT_SECONDS`. */
export function recordAutomaticWindow(): void {
  lastWindow = { game: Entry.instance, time: engine.time };
}

/** True if `recordAutomaticWindow()` was called in the last `VISIT_SECONDS`. */
export const hasShownAutomaticWindow = (): boolean =>
  lastWindow !== undefined && lastWindow.game === Entry.instance && engine.time - lastWindow.time < VISIT_SECONDS;
