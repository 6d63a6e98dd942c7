import {
  ChefMergeItemModel,
  LittleBoardItemModel,
  MergeItemModel,
  MidAtumMergeItemModel,
  SummerItemModel,
} from '#config/generated/models';

/** A table with the items of one board, such as `MergeItemModel` for the main board. */
interface ItemTable {
  getModelById(id: string): MergeItemModel | undefined;
}

/** Item tables of all boards, in the order in which they are searched. */
const TABLES = [
  SummerItemModel,
  ChefMergeItemModel,
  MidAtumMergeItemModel,
  LittleBoardItemModel,
  MergeItemModel,
] as unknown as readonly ItemTable[];

/** Searches all item tables for this id. */
export function itemConfigForId(itemId: string): MergeItemModel | undefined {
  for (const table of TABLES) {
    const row = table.getModelById(itemId);
    if (row) return row;
  }
  return undefined;
}

export const isMainBoardItem = (itemId: string): boolean => Boolean(MergeItemModel.getModelById(itemId));
