/*
 * Puts an item on the empty cell nearest to a starting point, which is either another cell or a
 * position. The two public methods differ in how they measure distance and share the search and
 * the placing. A failure leaves the board unchanged, and its code tells a full board from one
 * without an allowed cell.
 */
import { distance, type Point } from '#engine/math';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import type { BaseItem } from '../../items/BaseItem';
import { BoardPutResult } from '../../items/ItemDefine';
import { PutResult } from '../PutResult';
import { BoardItemHandler } from './BoardItemHandler';

/** Puts an item on the nearest empty cell. */
export class PutItemHandler extends BoardItemHandler {
  predictPutResult(): BoardPutResult {
    return this.gameBoard.isFull ? BoardPutResult.FailureCauseFull : BoardPutResult.Success;
  }

  /**
   * Distances are in cell coordinates here. The source itself is excluded even if it is empty, so
   * the item doesn't land there.
   */
  putItemFromBoardGrid(item: BaseItem, source: GameBoardGrid): PutResult {
    const getDistance = (grid: GameBoardGrid) => distance(grid.vector, source.vector);
    return this.putItemToBoardWhere(item, getDistance, (grid) => !grid.equalTo(source));
  }

  /**
   * `point` must use the same coordinates as `grid.center`, not column and row.
   */
  putItemFromPosition(item: BaseItem, point: Point): PutResult {
    return this.putItemToBoardWhere(item, (grid) => distance(grid.center, point));
  }

  private putItemToBoardWhere(
    item: BaseItem,
    getDistance: (grid: GameBoardGrid) => number,
    isAllowed: (grid: GameBoardGrid) => boolean = () => true,
  ): PutResult {
    if (this.gameBoard.isFull) return PutResult.failureBecauseOfBoardFull;
    const grid = this.findEmptyBoardGridWhere(getDistance, isAllowed);
    if (!grid) return PutResult.failureBecauseOfNoSuitableGird;
    grid.item = item;
    return PutResult.success.setPutGrid(grid).setPutItem(item);
  }

  /**
   * Returns the nearest empty cell. If several cells have the same distance, returns the last of them in `boardGrids`.
   */
  private findEmptyBoardGridWhere(
    getDistance: (grid: GameBoardGrid) => number,
    isAllowed: (grid: GameBoardGrid) => boolean,
  ): GameBoardGrid | undefined {
    // With distances 2, 1 and 1, the third cell wins, because a tie replaces the best one so far.
    return this.gameBoard.boardGrids
      .filter((grid) => grid.isEmpty && isAllowed(grid))
      .reduce<GameBoardGrid | undefined>(
        (best, grid) => (best && getDistance(best) < getDistance(grid) ? best : grid),
        undefined,
      );
  }
}
