import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemState } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import type { MergeItemModel, MergelineModel } from '#config/generated/models';

/**
 * Maximum number of producers that are shown as sources of an item line. `MAX_SOURCES_PER_LINE` limits how many of them
 * can be of the same kind.
 */
const MAX_SOURCES = 4;
const MAX_SOURCES_PER_LINE = 2;

export const getMergeLineConfigData = (itemId: string): MergelineModel | undefined =>
  ItemHelper.itemLineConfigForId(ItemHelper.itemConfigForId(itemId)?.ownchain ?? '');

/** Ids of the items of a line, in the order of the table. */
export const getMergeLineIds = (lineId: string): string[] =>
  ItemHelper.itemConfigsWithLineId(lineId)
    .filter(({ ownchain }) => ownchain === lineId)
    .map(({ id }) => id);

/** Returns the rows of these items, ordered by level. Ids without a row are left out. */
export const getMergeItems = (ids: readonly string[]): MergeItemModel[] =>
  ids.flatMap((id) => ItemHelper.itemConfigForId(id) ?? []).sort((a, b) => a.lv - b.lv);

export const getMergeLineItems = (line: MergelineModel): MergeItemModel[] => getMergeItems(getMergeLineIds(line.id));

export const getMergeLineSourceDatas = (line: MergelineModel): MergeItemModel[] => getMergeItems(line.source);

/**
 * Returns the score that decides which producers are shown as sources. Producers on the board come first, then those
 * with a higher level.
 */
export const getSourceItemScore = (onBoard: readonly GameBoardGrid[], row: MergeItemModel): number =>
  50 + row.lv + (onBoard.some(({ item }) => item?.itemId === row.id) ? 100 : 0);

export function getDisplaySourceItems(line: MergelineModel, grids: readonly GameBoardGrid[]): MergeItemModel[] {
  const onBoard = grids.filter(({ isItemValid, item }) => isItemValid && item?.state === ItemState.Normal);
  const best = getMergeLineSourceDatas(line)
    .map((row) => ({ row, score: getSourceItemScore(onBoard, row) }))
    .sort((a, b) => b.score - a.score)
    .map(({ row }) => row);
  const kinds = new Map<string, MergeItemModel[]>();
  for (const row of best) kinds.set(row.ownchain, [...(kinds.get(row.ownchain) ?? []), row]);
  return [...kinds.values()]
    .flatMap((rows) => rows.slice(0, MAX_SOURCES_PER_LINE).sort((a, b) => a.lv - b.lv))
    .slice(0, MAX_SOURCES);
}

/** Ids of the items that a producer can give. */
export const getProductionIds = (itemId: string): string[] =>
  (ItemHelper.itemConfigForId(itemId)?.createData ?? []).flatMap((entry) => entry.split('_')[0] || []);
