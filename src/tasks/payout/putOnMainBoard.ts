import { BoardController } from '#board/registry/BoardController';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/BoardType';

/** Lets an item fly onto a free cell of the main board; without room, or without the board, it waits in the list. */
export function putOnMainBoard(itemId: string, from: Point): void {
  const board = BoardController.getBoardView(BoardType.MAIN);
  if (board) board.putItemInBoardInsteadOfEvent({ itemId, ...from }, GetType.Task);
  else PlayerManager.instance?.userData.unclaimedData.addItem(itemId, GetType.Task);
}
