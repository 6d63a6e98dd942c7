import type { ActivityRankRewardModel } from '#config/generated/models';
import type { EnActivityType } from '#schema/pb';

/** Types of lists in the table "activityRankRewards". */
export enum RankType {
  DAY_RANK = 2,
  GROUP_RANK = 6,
  /** All rounds of the pot event after `FIRST_ROUND`. */
  LATER_ROUND = 10,
  /** The tutorial round of the pot event. */
  GUIDED_ROUND = 11,
  /** The first round of the pot event after the tutorial. */
  FIRST_ROUND = 12,
}

/** Returns the list for a round of the pot event. Round 0 is the tutorial. */
export const rankTypeOfRound = (round: number): RankType =>
  [RankType.GUIDED_ROUND, RankType.FIRST_ROUND][round] ?? RankType.LATER_ROUND;

/** Returns the rewards for one list of an event. The first row is for the first place. */
export function rewardRowsOf(
  rows: readonly Readonly<ActivityRankRewardModel>[],
  event: EnActivityType,
  list: RankType,
): readonly Readonly<ActivityRankRewardModel>[] {
  return rows.filter(({ activityType, rankType }) => activityType === event && Number(rankType) === list);
}
