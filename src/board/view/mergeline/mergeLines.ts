import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemState } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import type { MergeItemModel, MergelineModel } from '#config/generated/models';

/** Sources shown beside a line, and how many of them may be of one kind. */
const MAX_SOURCES = 4;
const MAX_SOURCES_PER_LINE = 2;

export const getMergeLineConfigData = (itemId: string): MergelineModel | undefined =>
  ItemHelper.itemLineConfigForId(ItemHelper.itemConfigForId(itemId)?.ownchain ?? '');

/** In the order of the table. */
export const getMergeLineIds = (lineId: string): string[] =>
  ItemHelper.itemConfigsWithLineId(lineId)
    .filter(({ ownchain }) => ownchain === lineId)
    .map(({ id }) => id);

/** The rows of items, the lowest level first; an id without a row is left out. */
export const getMergeItems = (ids: readonly string[]): MergeItemModel[] =>
  ids.flatMap((id) => ItemHelper.itemConfigForId(id) ?? []).sort((a, b) => a.lv - b.lv);

export const getMergeLineItems = (line: MergelineModel): MergeItemModel[] => getMergeItems(getMergeLineIds(line.id));

export const getMergeLineSourceDatas = (line: MergelineModel): MergeItemModel[] => getMergeItems(line.source);

/** Producers that lie on the board come before all others, higher levels before lower ones. */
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

/** What a producer can give: the ids in its list, as often as they stand there. */
export const getProductionIds = (itemId: string): string[] =>
  (ItemHelper.itemConfigForId(itemId)?.createData ?? []).flatMap((entry) => entry.split('_')[0] || []);
