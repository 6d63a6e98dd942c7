import { BoardController } from '#board/registry/BoardController';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { delayPromise } from '#framework/utils/GameUtils';
import type { OrderPayout } from './OrderPayout';

/** Seconds after which the item moves to its board cell, even if the payout was not shown yet. */
const MAX_DELAY_SECONDS = 4;

/**
 * Puts an item on an empty cell of the main board. It moves there when the payout is shown. If the board is full or not
 * loaded, the item goes to the received items.
 */
export function putOnMainBoard(itemId: string, from: Point, payout: OrderPayout): void {
  const board = BoardController.getBoardView(BoardType.MAIN);
  if (!board) {
    PlayerManager.instance?.userData.unclaimedData.addItem(itemId, GetType.Task);
    return;
  }
  const payoutShown = new Promise<void>((resolve) => payout.showLater(() => resolve()));
  const start = Promise.race([payoutShown, delayPromise(MAX_DELAY_SECONDS)]);
  board.putItemInBoardInsteadOfEvent({ itemId, ...from, after: start }, GetType.Task);
}
