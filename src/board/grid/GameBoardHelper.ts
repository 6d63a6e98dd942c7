import type { Size } from '#engine/math';
import type { ItemState } from '../items/ItemDefine';
import { ItemFactory } from '../items/ItemFactory';
import { calculateProduceCount, handleMergeItemInitialState } from '../items/producerStock';
import type { GameBoard } from './GameBoard';

/** One cell in the first layout of a board. */
export interface LayoutRow {
  readonly grid: readonly number[];
  readonly item: number | string;
  /** The item's `ItemState`; 3 leaves the cell empty. */
  readonly type: number;
}

const EMPTY_CELL_TYPE = 3;

/** Functions that create the first items of a board, or update all of its producers. */
export class GameBoardHelper {
  static initBoardFromConfig(board: GameBoard, size: Size, rows: readonly LayoutRow[]): void {
    board.initBoardGrids(size);
    for (const { grid: position, item: id, type } of rows) {
      const [x = 0, y = 0] = position.length === 2 ? position : [];
      const grid = type === EMPTY_CELL_TYPE ? undefined : board.gridAt({ x, y });
      if (!grid) continue;
      grid.item = ItemFactory.createItem(String(id));
      if (!grid.item) continue;
      grid.item.state = type as ItemState;
      grid.item.isInit = true;
      handleMergeItemInitialState(grid.item);
    }
  }

  static resetProduceRecoverTimes(board: GameBoard): void {
    for (const grid of board.boardGrids) grid.resetProduceRecoverTimes();
  }

  static recoverProduceItemStore(board: GameBoard): void {
    for (const grid of board.boardGrids) calculateProduceCount(grid.item);
  }
}
