import { BoardController } from '#board/registry/BoardController';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { delayPromise } from '#framework/GameUtils';
import type { OrderPayout } from './OrderPayout';

/** Seconds after which a thing sets out, though nobody has shown the payment: its cell must not stay taken. */
const MAX_DELAY_SECONDS = 4;

/**
 * A free cell of the main board is the item's at once; it flies there when the player sees what the order pays. Without
 * room, or without the board, it waits in the list.
 */
export function putOnMainBoard(itemId: string, from: Point, payment: OrderPayout): void {
  const board = BoardController.getBoardView(BoardType.MAIN);
  if (!board) {
    PlayerManager.instance?.userData.unclaimedData.addItem(itemId, GetType.Task);
    return;
  }
  const shown = new Promise<void>((resolve) => payment.showLater(() => resolve()));
  const start = Promise.race([shown, delayPromise(MAX_DELAY_SECONDS)]);
  board.putItemInBoardInsteadOfEvent({ itemId, ...from, after: start }, GetType.Task);
}
