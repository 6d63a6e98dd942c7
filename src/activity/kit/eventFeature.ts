import type { Feature } from '#common/Feature';
import type { UserDataModel } from '#data/UserDataModel';
import type { EnActivityType } from '#schema/pb';
import { isEventFor } from '../eventFor';
import { isUnsettled } from '../leftRuns';

interface EventNeeds {
  readonly types: readonly EnActivityType[];
  /**
   * The event's record as it is stored: `save.stored('bingoGameData')`, `save.activityData.stored('workshopData')`. With
   * it the code also comes when the run has ended while the player was away, to leave it.
   */
  readonly record?: (save: UserDataModel) => { readonly activityId?: string | undefined } | undefined;
  /** Something else is left to settle. */
  readonly until?: (save: UserDataModel) => boolean;
}

/** For the "feature.ts" of a live event: its code is there while one of the events shows, and as long as it is needed after that. */
export const eventFeature = ({ types, record, until }: EventNeeds): Feature => ({
  concerns: (save) =>
    types.some((type) => isEventFor(save, type)) ||
    isUnsettled(save, record?.(save)?.activityId) ||
    (until?.(save) ?? false),
});
