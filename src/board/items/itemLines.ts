/*
 * Answers questions about item lines, meaning the rows that share one `ownchain`. The checks by id
 * look up the row, collect its line from the rows of the current board, and test that line against
 * levels, types or the player's discoveries. Other functions look at the items that lie on a
 * board. No result is kept here, so the answers follow a change of the current board.
 */
import type { MergeItemModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { BoardController } from '../registry/BoardController';
import { ItemType } from './ItemDefine';
import { allItemConfigs, itemConfigForId, itemConfigsWithLineId } from './itemRows';

const PRODUCER_TYPES: ReadonlySet<number> = new Set([
  ItemType.TapProduce,
  ItemType.AutoProduce,
  ItemType.DisappearProduce,
  ItemType.BoxProduce,
  ItemType.LegacyDisappearProduce,
  ItemType.LegacyDisappearAutoProduce,
]);

/**
 * Keeps the order of the table, so callers that need the levels in order must sort.
 */
const lineOf = (row: MergeItemModel): MergeItemModel[] =>
  allItemConfigs().filter((each) => each.ownchain === row.ownchain);

/**
 * Without a PlayerManager the call gives undefined, so the item counts as undiscovered.
 */
const isDiscovered = (id: string): boolean =>
  PlayerManager.instance?.userData.statisticData.isNewMergeItemId(id) === false;

export const isProduceItemType = (type: number): boolean => PRODUCER_TYPES.has(type);

export function isItemProduceLine(id: string): boolean {
  const row = itemConfigForId(id);
  return row !== undefined && lineOf(row).some((each) => isProduceItemType(each.isCreator));
}

export function isItemLineAllSameType(id: string): boolean {
  const row = itemConfigForId(id);
  const line = row ? lineOf(row) : [];
  // `every` is true for an empty list, so an unknown id needs the length check to give false.
  return line.length > 0 && line.every((each) => each.isCreator === row?.isCreator);
}

export function isItemOrSameLineHigherItemUnlocked(id: string): boolean {
  const row = itemConfigForId(id);
  // In a line with levels 1 to 5, a level 3 item passes if level 3, 4 or 5 is discovered.
  return row !== undefined && lineOf(row).some((each) => each.lv >= row.lv && isDiscovered(each.id));
}

/**
 * True if this is the highest item of its line that the player has discovered, or if the player has discovered none.
 */
export function isItemHighestLevel(id: string): boolean {
  const row = itemConfigForId(id);
  if (!row) return false;
  // `filter` makes a new array, so sorting leaves the shared table alone.
  const known = lineOf(row)
    .filter((each) => isDiscovered(each.id))
    .sort((a, b) => a.lv - b.lv);
  return known.length === 0 || known.at(-1)?.id === id;
}

const getUsableItem = (grid: GameBoardGrid) => (grid.isEmpty || grid.item?.isFrozen ? undefined : grid.item);

/** True if the main board has no usable item of the same line with this or a higher level. */
export function isTheHighestLevel(id: string): boolean {
  const board = PlayerManager.instance?.userData.boardData?.boardData?.gameBoard;
  // This comes before the id check, so even an unknown id gives true while there is no main board.
  if (!board) return true;
  const row = itemConfigForId(id);
  if (!row) return false;
  return !board.boardGrids.some((grid) => {
    const config = getUsableItem(grid)?.itemConfig;
    return config?.ownchain === row.ownchain && config.lv >= row.lv;
  });
}

export function hasMutipleItemInBoard(id: string): boolean {
  const grids = BoardController.getCurBoardData()?.gameBoard.boardGrids ?? [];
  return grids.filter((grid) => getUsableItem(grid)?.itemId === id).length > 1;
}

export function mainResItemLineListWithSameResType(type: ResourceType): string[] {
  const rows = allItemConfigs().filter((row) => row.isCreator === ItemType.Resource && row.useRestype === type);
  return [...new Set(rows.map((row) => row.ownchain))];
}

/** Ids of the items that the orders of the current board need. */
export function getAllTaskItemIds(): readonly string[] {
  const board = BoardController.curBoardType;
  return (board !== undefined && Entry.getManager('TaskManager')?.getAllNeedItemIds(board)) || [];
}

export function getRecycleIdsFromLineIds(lineIds: readonly string[] | undefined): string[] {
  // The lookup returns a whole table, so the rows of other lines must be filtered out. The order
  // of `lineIds` and repeated ids carry over to the result.
  return (lineIds ?? []).flatMap((lineId) =>
    itemConfigsWithLineId(lineId)
      .filter((row) => row.ownchain === lineId)
      .sort((a, b) => a.lv - b.lv)
      .map((row) => row.id),
  );
}
