/*
 * Carries out what a production result describes and, in a separate function, reports it.
 * `applyProduction` changes the board first and records in the result where the items went.
 * `countProduction` then tells live events and other listeners. Both do nothing without a
 * `bornGrid`.
 */
import { GetType } from '#data/enums/GetType';
import { unsentPlay } from '#data/sync/unsentPlay';
import type { Point } from '#engine/math';
import { eventItemsProduced, itemProduced } from '../../boardMoments';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import type { BaseItem } from '../../items/BaseItem';
import type { BornResult } from '../BornResult';
import type { BoardInPlay } from './BoardInPlay';
import { gainResource } from './gainResource';
import { addToCollectionBook, placeItem } from './placeItem';

/**
 * Applies the result of a production: puts the new items on the board, grants resources, and removes a used item. Sets
 * `result.placedItem`.
 */
export function applyProduction(board: BoardInPlay, result: BornResult): void {
  const { bornGrid: grid } = result;
  if (!grid) return;
  // Comes before the success check, so a used-up item is removed even if it produced nothing. It
  // also comes before the placing, when the cell is already empty.
  if (result.disappear) grid.discardItem();
  if (!result.isSuccess) return;
  if (result.updateGrid) addToCollectionBook(grid.item?.itemId);
  if (result.resourceInfo) gainResource(result.resourceInfo, 'item', board.toWorld(grid.center));
  // Returns a list of one or no entries, so that missing items vanish when the lists are spread
  // below.
  const putItem = (item: BaseItem | undefined, from: GameBoardGrid | Point) =>
    item ? [{ put: placeItem(board, item, from, GetType.Board), from }] : [];
  // Items are placed in this order, so earlier ones get first choice of the empty cells. Extra
  // items also keep their type, which tells them apart from the main item.
  result.placedItems = [
    ...putItem(result.legacyItem, grid.center),
    ...putItem(result.chooseItem, grid.center),
    ...putItem(result.bornItem, grid),
    ...(result.extraItemInfos ?? []).flatMap(({ items, type: extraBornType }) =>
      items.flatMap((item) => putItem(item, grid)).map((placedItem) => ({ ...placedItem, extraBornType })),
    ),
  ];
}

/** Reports a successful production to live events. */
export function countProduction(board: BoardInPlay, result: BornResult): void {
  const { bornGrid: grid } = result;
  if (!grid || !result.isSuccess) return;
  unsentPlay.recordAction();
  const { boardType } = board.boardData;
  // Sent once per activity entry, while `itemProduced` below is sent once per production.
  for (const data of result.activityDatas ?? []) eventItemsProduced.emit(data, grid, boardType);
  itemProduced.emit(result, board.toWorld(grid.center), boardType);
}
