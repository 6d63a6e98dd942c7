import { MidAtumMergeItemModel } from '#config/generated/models';

const FESTIVAL_ICON_NAME = 'whiteday';

/** What is merged on the festival's mini board, from the first thing to the best. */
export const festivalChain = (): readonly MidAtumMergeItemModel[] =>
  MidAtumMergeItemModel.modelsArray.filter(({ iconRes }) => iconRes.includes(FESTIVAL_ICON_NAME));

/** From 1; 0 for everything else. */
export const festivalLevel = (itemId: string | undefined): number =>
  festivalChain().findIndex(({ id }) => id === itemId) + 1;
