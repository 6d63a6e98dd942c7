import { guideManager } from '#common/guides';
import { engine } from '#engine/Engine';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/TimerManager';
import { ViewManager } from '#framework/views/ViewManager';
import { isPlayerBusy } from '../boardMoments';
import { BoardController } from './BoardController';

/* For windows that open by themselves. */

/** Seconds between two looks whether a move has ended. */
const MOVE_CHECK_SECONDS = 0.5;

/** The player is in the middle of a move, or taps on: that must not land on a window. */
export const isMoving = (): boolean =>
  Entry.getManager(ViewManager)?.touchGuard.isPlayerTouching ?? engine.touches.isTouched;

/** Does it as soon as the player's move has ended; at once when there is none. */
export function runAfterMove(next: () => void): void {
  if (isMoving()) Entry.getManager(TimerManager)?.delayCall(MOVE_CHECK_SECONDS, () => runAfterMove(next));
  else next();
}

/** Nothing that the player does now would suffer. `home` is the board to which the window belongs: the kitchen has its own. */
export const isPlayerIdle = (home?: BoardType): boolean =>
  !isMoving() && !isPlayerBusy.ask() && (!BoardController.isInChefBoard() || home === BoardType.CHEF);

/**
 * Whoever opens a window by himself asks this first, and opens it at once when he may: hints for idle hands have made way
 * for it then. False while the player's hands are busy, and while another window, a curtain or a guide speaks to him.
 */
export function canOpenWindowNow(home?: BoardType): boolean {
  const isCovered = Entry.getManager(ViewManager)?.isCovered === true;
  const isCurtainDown = Entry.getController('AnimationViewController')?.curtainAnimating === true;
  return isPlayerIdle(home) && !isCovered && !isCurtainDown && endIdleHints();
}

/** Hints for idle hands end. True when no other guide speaks to the player: a window that is open already may stay. */
export function endIdleHints(): boolean {
  BoardController.getCurBoard()?.prompts.endGuides();
  return !guideManager()?.isExecuting();
}

/** Seconds: about as long as a short visit, for which one window that explains something is enough. */
const VISIT_SECONDS = 480;
let lastWindow: { readonly game: Entry | undefined; readonly time: number } | undefined;

/** A window has opened by itself. */
export function recordAutomaticWindow(): void {
  lastWindow = { game: Entry.instance, time: engine.time };
}

/** What can be explained as well another time waits for a visit in which nothing else has opened by itself. */
export const hasShownAutomaticWindow = (): boolean =>
  lastWindow !== undefined && lastWindow.game === Entry.instance && engine.time - lastWindow.time < VISIT_SECONDS;
