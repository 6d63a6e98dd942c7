import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { itemPlaced } from '../../boardMoments';
import { GameBoardGrid } from '../../grid/GameBoardGrid';
import type { BaseItem } from '../../items/BaseItem';
import { BoardPutResult, type ExtraBornType } from '../../items/ItemDefine';
import { isProduceItemType } from '../../items/itemLines';
import { calculateProduceCount, handleMergeItemInitialState } from '../../items/stores';
import { PutResult } from '../PutResult';
import type { BoardInPlay } from './BoardInPlay';

/** What has come of a move, and where it lies now. */
export interface PlacedItem {
  readonly put: PutResult;
  readonly from: GameBoardGrid | Point;
  /** An extra drop. */
  readonly extraBornType?: ExtraBornType;
}

const MIN_PRODUCER_SAVE_LEVEL = 4;

/** The collection book remembers everything that the player ever had. */
export function addToCollectionBook(itemId: string | undefined): void {
  if (itemId) PlayerManager.instance?.userData.statisticData.addNewMergeItemId(itemId);
}

/**
 * An item comes onto the board, to the free cell that is nearest. For what finds none the player gets it later, from the
 * list of received items.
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
  // The only free cell is the one that it comes from.
  if (!result.isSuccess && isGrid && from.isEmpty) result = put.putItemFromPosition(item, from.center);
  if (!result.putGrid) return result;
  addToCollectionBook(item.itemId);
  const { isCreator = 0, lv = 0 } = item.itemConfig ?? {};
  if (isProduceItemType(isCreator) && lv >= MIN_PRODUCER_SAVE_LEVEL) PlayerManager.sync();
  itemPlaced.emit(item, result.putGrid, board.boardData.boardType);
  return result;
}
