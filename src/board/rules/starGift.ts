import type { MergeItemModel } from '#config/generated/models';
import { ItemType } from '../items/ItemDefine';

/** Id of the item that some merges on the main board give as a gift. */
export const STAR_ITEM_ID = '10225';
const MIN_STAR_LEVEL = 8;
const TYPES_WITHOUT_STAR: readonly ItemType[] = [
  ItemType.Resource,
  ItemType.Activity,
  ItemType.BoxProduce,
  ItemType.Prop,
];

/** True if a merge on the main board to this item also gives a star item. */
export const givesStarItem = ({ lv, isCreator }: Pick<MergeItemModel, 'lv' | 'isCreator'>): boolean =>
  lv >= MIN_STAR_LEVEL && !TYPES_WITHOUT_STAR.includes(isCreator);
