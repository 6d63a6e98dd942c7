import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { newItem } from '#board/items/newItem';
import type { BoardInPlay } from '#board/rules/moves/BoardInPlay';
import { placeItem } from '#board/rules/moves/placeItem';
import type { PutResult } from '#board/rules/PutResult';
import type { Point, Size } from '#engine/math';
import type { RewardItem } from '#schema/pb';

/** What the rules of an event say of its own small board: its page shows it, and bots play it. */
export interface MiniBoardRules {
  /** As the save holds it now. */
  readonly boardData: BaseBoardData | undefined;
  readonly boardSize: Size;
  /** The best thing that its line brings. */
  readonly topItemId: string;
  /** Takes the best thing off the board and counts it, in this one step; gives what it has paid. */
  handIn(grid: GameBoardGrid): readonly RewardItem[];
  /** Pays for the next thing, or takes it out of its bag. Nothing when there is none. */
  takeNext(): string | undefined;
}

/** The best things that lie on a small board. */
export const gridsWithTopItem = (data: BaseBoardData | undefined, top: string): readonly GameBoardGrid[] =>
  data?.gameBoard.boardGrids.filter(
    ({ isItemValid, item }) => isItemValid && !item?.isFrozen && item?.itemId === top,
  ) ?? [];

/** The next thing comes onto the board, in one step with what it costs. Nothing when it has no room, or none is left. */
export function placeNextItem(board: BoardInPlay, rules: MiniBoardRules, from: Point): PutResult | undefined {
  if (board.boardData.gameBoard.isFull) return undefined;
  const item = newItem(rules.takeNext());
  return item && placeItem(board, item, from);
}
