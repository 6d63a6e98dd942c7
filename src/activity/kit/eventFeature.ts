import type { Feature } from '#common/Feature';
import type { UserDataModel } from '#data/UserDataModel';
import type { EnActivityType } from '#schema/pb';
import { isEventFor } from '../eventFor';
import { isUnsettled } from '../leftRuns';

interface EventNeeds {
  readonly types: readonly EnActivityType[];
  /**
   * Returns the event's stored record, such as `save.stored('chefData')` or `save.activityData.stored('workshopData')`.
   * The event's code is still needed after the event, until the unclaimed rewards of the recorded event run were
   * granted.
   */
  readonly record?: (save: UserDataModel) => { readonly activityId?: string | undefined } | undefined;
  /** True if the event's code is still needed for another reason. */
  readonly until?: (save: UserDataModel) => boolean;
}

/** Creates the `feature` for the "feature.ts" of a live event, which decides when the event's code is loaded. */
export const eventFeature = ({ types, record, until }: EventNeeds): Feature => ({
  concerns: (save) =>
    types.some((type) => isEventFor(save, type)) ||
    isUnsettled(save, record?.(save)?.activityId) ||
    (until?.(save) ?? false),
});
