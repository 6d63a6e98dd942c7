import { distance, type Point } from '#engine/math';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import type { BaseItem } from '../../items/BaseItem';
import { BoardPutResult } from '../../items/ItemDefine';
import { PutResult } from '../PutResult';
import { BoardItemHandler } from './BoardItemHandler';

/** Finds the nearest free cell for an item, and puts it there. */
export class PutItemHandler extends BoardItemHandler {
  predictPutResult(): BoardPutResult {
    return this.gameBoard.isFull ? BoardPutResult.FailureCauseFull : BoardPutResult.Success;
  }

  putItemFromBoardGrid(item: BaseItem, source: GameBoardGrid): PutResult {
    const far = (grid: GameBoardGrid) => distance(grid.vector, source.vector);
    return this.putItemToBoardWhere(item, far, (grid) => !grid.equalTo(source));
  }

  putItemFromPosition(item: BaseItem, point: Point): PutResult {
    return this.putItemToBoardWhere(item, (grid) => distance(grid.center, point));
  }

  private putItemToBoardWhere(
    item: BaseItem,
    far: (grid: GameBoardGrid) => number,
    suits: (grid: GameBoardGrid) => boolean = () => true,
  ): PutResult {
    if (this.gameBoard.isFull) return PutResult.failureBecauseOfBoardFull;
    const grid = this.findEmptyBoardGridWhere(far, suits);
    if (!grid) return PutResult.failureBecauseOfNoSuitableGird;
    grid.item = item;
    return PutResult.success.setPutGrid(grid).setPutItem(item);
  }

  /** Of two that are equally near the later one wins. */
  private findEmptyBoardGridWhere(
    far: (grid: GameBoardGrid) => number,
    suits: (grid: GameBoardGrid) => boolean,
  ): GameBoardGrid | undefined {
    return this.gameBoard.boardGrids
      .filter((grid) => grid.isEmpty && suits(grid))
      .reduce<GameBoardGrid | undefined>((best, grid) => (best && far(best) < far(grid) ? best : grid), undefined);
  }
}
