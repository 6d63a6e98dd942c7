import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { BoardController } from '#board/registry/BoardController';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { startGuide } from '#common/guides';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { TipsManager } from '#framework/views/TipsManager';

const rules = () => Entry.getController('FireflyController');
const mainBoard = (): GameBoardView | undefined => BoardController.getBoardView(BoardType.MAIN);

/** Seconds from the moment when a firefly reaches its lantern until a full lantern is replaced by a lamp. */
const LANTERN_SECONDS = 0.3;

/**
 * Animates a new firefly from its producer to the lantern. The lantern's number of fireflies already includes it.
 * Without a lantern, the firefly fades out.
 */
export async function showFireflies(from: GameBoardGrid, lantern: GameBoardGrid | undefined): Promise<void> {
  const board = mainBoard();
  if (!lantern) {
    await board?.layers.animation.playFireflyHideAnimation(from.vector);
    if (rules()?.checkDisappearTips()) TipsManager.instance?.show('tips_firefly03');
    startGuide('checkFireflyCatchWithFullBottleGuide');
    return;
  }
  if (board) await animateIntoLantern(board, from, lantern);
  if (!showLamps()) startGuide('checkFireflyCatchGuide');
}

/** Replaces full lanterns by lamps on the board. Returns false if there were none. */
export function showLamps(): boolean {
  const lamps = rules()?.replaceFullLanterns() ?? [];
  const board = mainBoard();
  if (board?.isValid() && lamps.length) {
    const vectors = lamps.map(({ vector }) => vector);
    if (lamps.some((grid) => grid.equalTo(board.selection.grid))) board.selection.reset();
    board.refreshGridItems(...vectors);
    board.refreshGridDisplay(...vectors);
    for (const vector of vectors) board.layers.item.itemAt(vector)?.showContentThenDoTinyScale();
    board.productions.tryAutoProduceAtGrids(...board.gameBoard.boardGrids);
  }
  if (lamps.length) startGuide('checkFireflyBottleAchievedGuide');
  return lamps.length > 0;
}

async function animateIntoLantern(board: GameBoardView, from: GameBoardGrid, lantern: GameBoardGrid): Promise<void> {
  lantern.isAnimating = true;
  try {
    await board.layers.animation.playFireflyAnimationFlyFromTo(from, lantern);
    if (board.isValid()) {
      board.layers.item.itemAt(lantern.vector)?.scale();
      board.layers.activityIcon.refreshFireflyProgressAt(lantern.vector);
    }
    await delayPromise(LANTERN_SECONDS);
  } finally {
    lantern.isAnimating = false;
  }
}
