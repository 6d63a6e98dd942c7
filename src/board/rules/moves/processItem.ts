import { GetType } from '#data/enums/GetType';
import { unsentPlay } from '#data/sync/unsentPlay';
import { LeaveReason } from '../../boardMoments';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import { newItem } from '../../items/newItem';
import type { PutResult } from '../PutResult';
import type { BoardInPlay } from './BoardInPlay';
import { placeItem } from './placeItem';
import { reportLeavingItems } from './reportLeavingItems';

/**
 * Lets a tool turn an item into others, and returns where they were put. The list is empty if the tool can't use the
 * item.
 */
export function processItem(board: BoardInPlay, from: GameBoardGrid, tool: GameBoardGrid): readonly PutResult[] {
  const { item } = from;
  const products = board.rules.drag.toolHandleItem(from, tool);
  if (!item || products.length === 0) return [];
  unsentPlay.recordAction();
  reportLeavingItems(board, [{ item, grid: from }], LeaveReason.Processed, from.center);
  from.discardItem();
  return products.flatMap((id) => {
    const product = newItem(id);
    return product ? [placeItem(board, product, tool, GetType.Board)] : [];
  });
}
