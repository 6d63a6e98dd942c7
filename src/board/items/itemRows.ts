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
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { BoardController } from '../registry/BoardController';

interface Table<Row> {
  readonly modelsArray: readonly Row[];
  getModelById(id: string): Row | undefined;
}

interface ItemTables {
  readonly items: Table<MergeItemModel>;
  readonly lines: Table<MergelineModel>;
}

/** The tables of the side boards have the columns of the main board's, and are asked first. */
const ITEM_TABLES = [
  { items: SummerItemModel, lines: SummerLineModel },
  { items: ChefMergeItemModel, lines: ChefMergeLineModel },
  { items: MidAtumMergeItemModel, lines: MidAtumMergeLineModel },
  { items: LittleBoardItemModel, lines: LittleBoardMergeLineModel },
  { items: MainItems, lines: MainLines },
] as unknown as readonly ItemTables[];

const rowsOf = (table: unknown): readonly MergeItemModel[] => (table as Table<MergeItemModel>).modelsArray;

export { itemConfigForId };

/** The items of the board in play. */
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

/** All items of the table that the line belongs to. */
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

/** All cups play with the same things. */
export const itemConfigsOfCups = (): readonly MergeItemModel[] => rowsOf(SummerItemModel);

export const isInitBoardItem = (id: string): boolean =>
  MainboardModel.modelsArray.some((row) => String(row.item) === id);

/** What a bubble leaves when its time is over. */
export function curBoardBubbleBreakItemId(type = BoardController.curBoardType): string | undefined {
  if (type === BoardType.MAIN) return '10215';
  if (type === BoardType.CHEF) return '1620086';
  if (type !== BoardType.CUP) return undefined;
  const cups = Entry.getController('CupController');
  return cups?.getCurCupBoardBubbleBreakItemId() ?? '';
}
