import { MainTaskModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { UnclaimedData } from '#data/parts/UnclaimedData';
import type { WareObject } from '#data/parts/WareObject';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import type { GameBoard } from '../grid/GameBoard';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { CleanItemEvent, ItemInitialState, RecycleItemEvent } from '../items/ItemDefine';
import { ItemHelper } from '../items/ItemHelper';
import { newItem } from '../items/newItem';
import { getBoardsWithMarks } from '../marks/boardsWithMarks';

/** A retired item and the item that replaces it. */
export interface Replacement {
  readonly replaceItemId: string;
  readonly newItemId: string;
}

/** The player's items on the main board, on the boards of cups, in the warehouse and in the lists of received items. */
interface OwnedItems {
  readonly grids: readonly GameBoardGrid[];
  readonly slots: readonly WareObject[];
  readonly received: readonly UnclaimedData[];
}

const MAX_REPLACEMENT_LEVEL = 5;
/**
 * Base ids of the replacements. The level of the retired item is added, but at most `MAX_REPLACEMENT_LEVEL`. The second
 * base id is for lines with a producer.
 */
const [PLAIN_LINE_BASE_ID, PRODUCER_LINE_BASE_ID] = [10214, 10219];

/** Returns the id of the item that replaces a retired item. */
export function recycleTransformer(itemId: string): string {
  const level = Math.min(ItemHelper.itemConfigForId(itemId)?.lv ?? 1, MAX_REPLACEMENT_LEVEL);
  return String((ItemHelper.isItemProduceLine(itemId) ? PRODUCER_LINE_BASE_ID : PLAIN_LINE_BASE_ID) + level);
}

export const newMergeItemFrom = (itemId: string): BaseItem | undefined => newItem(itemId, ItemInitialState.Normal);

export const recycleIdsFromTask = (row: object): readonly string[] =>
  row instanceof MainTaskModel ? ItemHelper.getRecycleIdsFromLineIds(row.recyleLines) : [];

/** Replaces the player's items of the item lines that this order retires. */
export function recycleItemsWhenSpecificTaskComplete(row: object): void {
  const save = PlayerManager.instance?.userData;
  const ids = new Set(recycleIdsFromTask(row).filter(canBeReplaced));
  if (!save || !ids.size || !(row instanceof MainTaskModel)) return;
  const { grids, slots, received } = getOwnedItems();
  const items: Replacement[] = [];
  const replace = (replaceItemId: string): string => {
    const newItemId = recycleTransformer(replaceItemId);
    if (!items.some((each) => each.replaceItemId === replaceItemId)) items.push({ replaceItemId, newItemId });
    return newItemId;
  };
  for (const grid of grids) {
    const old = getItemIfIn(ids, grid.item);
    const item = old && newMergeItemFrom(replace(old.itemId ?? ''));
    if (!old || !item) continue;
    old.stopPlaying();
    const { state, isInit, debug } = old;
    grid.item = Object.assign(item, { state, isInit, debug });
  }
  for (const slot of slots) {
    const old = getItemIfIn(ids, slot.itemData);
    if (!old) continue;
    old.stopPlaying();
    slot.itemData = newMergeItemFrom(replace(old.itemId ?? ''));
  }
  for (const list of received) {
    for (const id of list.itemIds) if (ids.has(id)) list.replaceItem(id, replace(id));
  }
  const { taskData } = save;
  const retiredLines = taskData.recycleMergeLines.filter((line) => !row.recyleLines.includes(line));
  taskData.recycleMergeLines = [...retiredLines, ...row.recyleLines];
  Entry.getManager(EventManager)?.dispatchEvent(RecycleItemEvent, { items });
}

/** Returns the ids of the player's items of these lines, without duplicates. */
export function ownedItemsOfLines(lineIds: readonly string[]): readonly string[] {
  const ids = new Set(ItemHelper.getRecycleIdsFromLineIds(lineIds));
  const { grids, slots, received } = getOwnedItems();
  const items = [...grids.map(({ item }) => item), ...slots.map(({ itemData }) => itemData)];
  const owned = items.flatMap((item) => getItemIfIn(ids, item)?.itemId ?? []);
  return [...new Set([...owned, ...received.flatMap((list) => list.hadLineItems(lineIds))])];
}

/** Removes the player's items of these lines, and returns their ids. */
export function recycleItemLines(lineIds: readonly string[]): readonly string[] {
  const ids = new Set(ItemHelper.getRecycleIdsFromLineIds(lineIds));
  if (!ids.size) return [];
  const removedIds: string[] = [];
  const removeItem = (item: BaseItem): void => {
    removedIds.push(item.itemId ?? '');
    item.stopPlaying();
  };
  const { grids, slots, received } = getOwnedItems();
  const clearedGrids = grids.filter((grid) => getItemIfIn(ids, grid.item));
  for (const grid of clearedGrids) {
    if (grid.item) removeItem(grid.item);
    grid.clearItem();
  }
  for (const slot of slots) {
    const item = getItemIfIn(ids, slot.itemData);
    if (!item) continue;
    removeItem(item);
    slot.itemData = undefined;
  }
  for (const list of received) {
    removedIds.push(...list.hadLineItems(lineIds).flatMap((id) => Array<string>(list.countOf(id)).fill(id)));
    list.clearLineItems(lineIds);
  }
  Entry.getManager(EventManager)?.dispatchEvent(CleanItemEvent, clearedGrids);
  return removedIds;
}

/** Returns the cells with items of these lines, except covered items. */
export const gridsWithLines = ({ boardGrids }: GameBoard, lines: readonly string[]): readonly GameBoardGrid[] =>
  boardGrids.filter(
    ({ item, isItemValid }) => isItemValid && !item?.isFrozen && lines.includes(item?.itemConfig?.ownchain ?? ''),
  );

function getOwnedItems(): OwnedItems {
  const save = PlayerManager.instance?.userData;
  const { wareHouseDatas = [], vipWareHouseDatas = [], unclaimedItemData } = save?.unclaimedData ?? {};
  const cups = save?.cupData?.cupDatas ?? [];
  return {
    grids: getBoardsWithMarks().flatMap(({ gameBoard }) => gameBoard.boardGrids),
    slots: [...wareHouseDatas, ...vipWareHouseDatas],
    received: [...(unclaimedItemData ? [unclaimedItemData] : []), ...cups.map((cup) => cup.unclaimedItemData)],
  };
}

const getItemIfIn = (ids: ReadonlySet<string>, item: BaseItem | undefined): BaseItem | undefined =>
  item?.isValid && ids.has(item.itemId ?? '') ? item : undefined;

/** True if the item that replaces this one exists. Otherwise the player keeps the old item. */
function canBeReplaced(itemId: string): boolean {
  const newItemId = recycleTransformer(itemId);
  if (ItemHelper.itemConfigForId(newItemId)) return true;
  Logger.error(`Retired item ${itemId} can't be replaced: no table has item ${newItemId}.`);
  return false;
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [RecycleItemEvent]: { readonly items: readonly Replacement[] };
    [CleanItemEvent]: readonly GameBoardGrid[];
  }
}
