import type { ActivityRankRewardModel } from '#config/generated/models';
import type { EnActivityType } from '#schema/pb';

/** The lists with prizes, as the table "activityRankRewards" counts them. */
export enum RankType {
  DAY_RANK = 2,
  GROUP_RANK = 6,
}

/** The prizes of one list of an event: the first row is the prize of the first place. */
export function prizesOf(
  rows: readonly Readonly<ActivityRankRewardModel>[],
  event: EnActivityType,
  list: RankType,
): readonly Readonly<ActivityRankRewardModel>[] {
  return rows.filter(({ activityType, rankType }) => activityType === event && Number(rankType) === list);
}
