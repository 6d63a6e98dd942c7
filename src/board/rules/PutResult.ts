import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { BoardPutResult } from '../items/ItemDefine';

/** Result of putting an item on the board: the cell, or the reason why the item was not put on a cell. */
export class PutResult {
  putGrid: GameBoardGrid | undefined;
  item: BaseItem | undefined;

  constructor(readonly result: BoardPutResult) {}

  static get success(): PutResult {
    return new PutResult(BoardPutResult.Success);
  }

  static failure(code: BoardPutResult): PutResult {
    return new PutResult(code);
  }

  static get failureBecauseOfBoardFull(): PutResult {
    return new PutResult(BoardPutResult.FailureCauseFull);
  }

  static get failureBecauseOfNoSuitableGird(): PutResult {
    return new PutResult(BoardPutResult.NoSuitableBoardGrid);
  }

  static get failureBecauseOfItemCountLimit(): PutResult {
    return new PutResult(BoardPutResult.ItemLimitInBoard);
  }

  /** The board is full, so the item was added to the received items. */
  static get placeItemInReceiveArea(): PutResult {
    return new PutResult(BoardPutResult.PlaceInReceiveArea);
  }

  get isSuccess(): boolean {
    return this.result === BoardPutResult.Success;
  }

  setPutGrid(grid: GameBoardGrid | undefined): this {
    this.putGrid = grid;
    return this;
  }

  setPutItem(item: BaseItem | undefined): this {
    this.item = item;
    return this;
  }
}
