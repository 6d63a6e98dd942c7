import {
  ChefMergeItemModel,
  ChefMergeLineModel,
  LittleBoardItemModel,
  LittleBoardMergeLineModel,
  MainboardModel,
  MergeItemModel as MainItems,
  MergelineModel as MainLines,
  type MergeItemModel,
  type MergelineModel,
  MidAtumMergeItemModel,
  MidAtumMergeLineModel,
  SummerItemModel,
  SummerLineModel,
} from '#config/generated/models';
import { itemConfigForId } from '#data/itemTables';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { BoardController } from '../registry/BoardController';
import { BURST_BUBBLE_ITEM_ID } from './ItemDefine';

interface Table<Row> {
  readonly modelsArray: readonly Row[];
  getModelById(id: string): Row | undefined;
}

interface ItemTables {
  readonly items: Table<MergeItemModel>;
  readonly lines: Table<MergelineModel>;
}

/** Item and line tables of all boards, in the order in which they are searched. */
const ITEM_TABLES = [
  { items: SummerItemModel, lines: SummerLineModel },
  { items: ChefMergeItemModel, lines: ChefMergeLineModel },
  { items: MidAtumMergeItemModel, lines: MidAtumMergeLineModel },
  { items: LittleBoardItemModel, lines: LittleBoardMergeLineModel },
  { items: MainItems, lines: MainLines },
] as unknown as readonly ItemTables[];

const rowsOf = (table: unknown): readonly MergeItemModel[] => (table as Table<MergeItemModel>).modelsArray;

export { itemConfigForId };

/** Rows of all items of the current board. For the small boards of festivals, these are the main board's items. */
export function allItemConfigs(): readonly MergeItemModel[] {
  const type = BoardController.curBoardType;
  if (type === BoardType.CHEF) return rowsOf(ChefMergeItemModel);
  if (type !== BoardType.CUP) return MainItems.modelsArray;
  const cups = Entry.getController('CupController');
  return cups?.getCurCupItemConfigs() ?? [];
}

export function itemLineConfigForId(lineId: string): MergelineModel | undefined {
  for (const { lines } of ITEM_TABLES) {
    const row = lines.getModelById(lineId);
    if (row) return row;
  }
  return undefined;
}

/**
 * Returns the whole item table that contains this line, also the items of other lines. For an unknown line, returns the
 * table of the main board.
 */
export function itemConfigsWithLineId(lineId: string): readonly MergeItemModel[] {
  return ITEM_TABLES.find(({ lines }) => lines.getModelById(lineId))?.items.modelsArray ?? MainItems.modelsArray;
}

export const isItemFromLine = (id: string | undefined, lineId: string | undefined): boolean =>
  Boolean(id && lineId && itemConfigForId(id)?.ownchain === lineId);

export const isMainBoardItem = (id: string): boolean => MainItems.getModelById(id) !== undefined;
export const isCupBoardItem = (id: string): boolean => SummerItemModel.getModelById(id) !== undefined;
export const isChefBoardItem = (id: string): boolean => ChefMergeItemModel.getModelById(id) !== undefined;
export const isMidAutumnItem = (id: string): boolean => MidAtumMergeItemModel.getModelById(id) !== undefined;
export const isYuanXiaoItem = (id: string): boolean => LittleBoardItemModel.getModelById(id) !== undefined;

/** All cups use the same items. */
export const itemConfigsOfCups = (): readonly MergeItemModel[] => rowsOf(SummerItemModel);

export const isInitBoardItem = (id: string): boolean =>
  MainboardModel.modelsArray.some((row) => String(row.item) === id);

/** Id of the item that a bubble leaves when its time is over; undefined on boards without bubbles. */
export function curBoardBubbleBreakItemId(type = BoardController.curBoardType): string | undefined {
  if (type === BoardType.MAIN) return BURST_BUBBLE_ITEM_ID;
  if (type === BoardType.CHEF) return '1620086';
  if (type !== BoardType.CUP) return undefined;
  const cups = Entry.getController('CupController');
  return cups?.getCurCupBoardBubbleBreakItemId() ?? '';
}
