/*
 * Declares the bingo feature; its activityId is undefined if no bingo data is stored.
 */
import { eventFeature } from '#activity/kit/eventFeature';
import { EnActivityType } from '#schema/pb';

export const feature = eventFeature({
  types: [EnActivityType.ACTIVITY_TYPE_BINGO],
  record: (save) => ({ activityId: save.stored('bingoGameData')?.id }),
});
