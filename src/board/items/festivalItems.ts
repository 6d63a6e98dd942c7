import { MidAtumMergeItemModel } from '#config/generated/models';

const FESTIVAL_ICON_NAME = 'whiteday';

/** The items of the mid-autumn board, from the lowest to the highest level. */
export const getFestivalItems = (): readonly MidAtumMergeItemModel[] =>
  MidAtumMergeItemModel.modelsArray.filter(({ iconRes }) => iconRes.includes(FESTIVAL_ICON_NAME));

/** Level of an item of the mid-autumn board, from 1; 0 for all other items. */
export const getFestivalLevel = (itemId: string | undefined): number =>
  getFestivalItems().findIndex(({ id }) => id === itemId) + 1;
