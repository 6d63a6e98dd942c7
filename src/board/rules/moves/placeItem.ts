import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { itemPlaced } from '../../boardMoments';
import { GameBoardGrid } from '../../grid/GameBoardGrid';
import type { BaseItem } from '../../items/BaseItem';
import { BoardPutResult, type ExtraBornType } from '../../items/ItemDefine';
import { isProduceItemType } from '../../items/itemLines';
import { calculateProduceCount, handleMergeItemInitialState } from '../../items/producerStock';
import { PutResult } from '../PutResult';
import type { BoardInPlay } from './BoardInPlay';

/** A new item of a move, and where it was put. */
export interface PlacedItem {
  readonly put: PutResult;
  readonly from: GameBoardGrid | Point;
  /** Set if the item is an extra item of a production. */
  readonly extraBornType?: ExtraBornType;
}

const MIN_PRODUCER_SAVE_LEVEL = 4;

/** Marks the item as discovered in the collection book. */
export function addToCollectionBook(itemId: string | undefined): void {
  if (itemId) PlayerManager.instance?.userData.statisticData.addNewMergeItemId(itemId);
}

/**
 * Puts an item on the empty cell nearest to `from`. If `from` is a cell, uses this cell only if no other cell is empty.
 * If the board is full, adds the item to the received items.
 */
export function placeItem(
  board: BoardInPlay,
  item: BaseItem,
  from: GameBoardGrid | Point,
  source = GetType.None,
): PutResult {
  const { put } = board.rules;
  if (put.predictPutResult() === BoardPutResult.FailureCauseFull) {
    board.addToReceivedItems(item.itemId ?? '', source);
    return PutResult.placeItemInReceiveArea.setPutItem(item);
  }
  handleMergeItemInitialState(item);
  calculateProduceCount(item);
  const isGrid = from instanceof GameBoardGrid;
  let result = isGrid ? put.putItemFromBoardGrid(item, from) : put.putItemFromPosition(item, from);
  // Uses the cell that the item comes from, because no other cell is empty.
  if (!result.isSuccess && isGrid && from.isEmpty) result = put.putItemFromPosition(item, from.center);
  if (!result.putGrid) return result;
  addToCollectionBook(item.itemId);
  const { isCreator = 0, lv = 0 } = item.itemConfig ?? {};
  if (isProduceItemType(isCreator) && lv >= MIN_PRODUCER_SAVE_LEVEL) PlayerManager.sync();
  itemPlaced.emit(item, result.putGrid, board.boardData.boardType);
  return result;
}
