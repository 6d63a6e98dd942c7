import { MidAtumMergeItemModel } from '#config/generated/models';

const FESTIVAL_ICON_NAME = 'whiteday';

/** The items of the festival's mini board, from the lowest to the highest level. */
export const getFestivalItems = (): readonly MidAtumMergeItemModel[] =>
  MidAtumMergeItemModel.modelsArray.filter(({ iconRes }) => iconRes.includes(FESTIVAL_ICON_NAME));

/** Level on the festival's item line, from 1; 0 for all other items. */
export const getFestivalLevel = (itemId: string | undefined): number =>
  getFestivalItems().findIndex(({ id }) => id === itemId) + 1;
