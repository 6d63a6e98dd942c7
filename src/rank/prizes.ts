import type { ActivityRankRewardModel } from '#config/generated/models';
import type { EnActivityType } from '#schema/pb';

/** The lists with prizes, as the table "activityRankRewards" counts them. */
export enum RankType {
  DAY_RANK = 2,
  GROUP_RANK = 6,
  /** Those of a match that goes from round to round. */
  LATER_ROUND = 10,
  GUIDED_ROUND = 11,
  FIRST_ROUND = 12,
}

/** The list for a round; number 0 only guides. */
export const rankTypeOfRound = (round: number): RankType =>
  [RankType.GUIDED_ROUND, RankType.FIRST_ROUND][round] ?? RankType.LATER_ROUND;

/** The prizes of one list of an event: the first row is the prize of the first place. */
export function prizesOf(
  rows: readonly Readonly<ActivityRankRewardModel>[],
  event: EnActivityType,
  list: RankType,
): readonly Readonly<ActivityRankRewardModel>[] {
  return rows.filter(({ activityType, rankType }) => activityType === event && Number(rankType) === list);
}
