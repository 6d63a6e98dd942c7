import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { newItem } from '#board/items/newItem';
import type { BoardInPlay } from '#board/rules/moves/BoardInPlay';
import { placeItem } from '#board/rules/moves/placeItem';
import type { PutResult } from '#board/rules/PutResult';
import type { Point, Size } from '#engine/math';
import type { RewardItem } from '#schema/pb';

/** The part of an event's rules that its page and bots need to play the event's small board. */
export interface MiniBoardRules {
  readonly boardData: BaseBoardData | undefined;
  readonly boardSize: Size;
  /** ID of the item that the player hands in: the last one of the board's item line. */
  readonly topItemId: string;
  /** Removes a top item from the board and counts it, in one synchronous step. Returns the granted rewards. */
  handIn(grid: GameBoardGrid): readonly RewardItem[];
  /** Pays for the next item, or takes it from the player's stock. Returns its ID, or undefined if there is none. */
  takeNext(): string | undefined;
}

/** Board cells with a top item that can be handed in. */
export const gridsWithTopItem = (data: BaseBoardData | undefined, top: string): readonly GameBoardGrid[] =>
  data?.gameBoard.boardGrids.filter(
    ({ isItemValid, item }) => isItemValid && !item?.isFrozen && item?.itemId === top,
  ) ?? [];

/**
 * Takes the next item and places it on the board, in one synchronous step. Returns undefined if the board is full or no
 * item is left.
 */
export function placeNextItem(board: BoardInPlay, rules: MiniBoardRules, from: Point): PutResult | undefined {
  if (board.boardData.gameBoard.isFull) return undefined;
  const item = newItem(rules.takeNext());
  return item && placeItem(board, item, from);
}
