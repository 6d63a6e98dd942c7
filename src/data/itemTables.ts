import {
  ChefMergeItemModel,
  LittleBoardItemModel,
  MergeItemModel,
  MidAtumMergeItemModel,
  SummerItemModel,
} from '#config/generated/models';

/** The tables of the side boards have the same columns as the main board's. */
interface ItemTable {
  getModelById(id: string): MergeItemModel | undefined;
}

/** In this order an id that two tables hold belongs to the side board. */
const TABLES = [
  SummerItemModel,
  ChefMergeItemModel,
  MidAtumMergeItemModel,
  LittleBoardItemModel,
  MergeItemModel,
] as unknown as readonly ItemTable[];

/** The row of an item, whichever board it belongs to. */
export function itemConfigForId(itemId: string): MergeItemModel | undefined {
  for (const table of TABLES) {
    const row = table.getModelById(itemId);
    if (row) return row;
  }
  return undefined;
}

export const isMainBoardItem = (itemId: string): boolean => Boolean(MergeItemModel.getModelById(itemId));
