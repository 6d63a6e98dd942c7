import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { Point } from '#engine/math';
import type { Wanted } from './planTake';

/** The view of a board as the orders above it need it. */
export interface OrderBoard {
  /** All cells with a usable item of one of the wanted kinds, the plain ones first. */
  getLegalItemsByInfo(...wanted: readonly Wanted[]): { readonly validGrids: readonly GameBoardGrid[] };
  /** Takes the items off the board at once and lets them fly; the promise waits for the flights. */
  flyGridToPos(
    pairs: readonly { readonly vector: Point; readonly position: Point }[],
    grids: readonly GameBoardGrid[],
  ): Promise<unknown>;
  /** Shows things on their way out of the warehouse; they must still lie in it. */
  flyWareItemToPos(wanted: readonly Wanted[]): void;
  takeLineItemsFromBoard(lines: readonly string[], to: Point): Promise<unknown> | undefined;
  indexForGrid(grid: GameBoardGrid): number;
}
