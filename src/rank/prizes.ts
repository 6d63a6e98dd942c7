import type { ActivityRankRewardModel } from '#config/generated/models';
import type { EnActivityType } from '#schema/pb';

/** The lists that give rewards. The numbers are those of the table "activityRankRewards". */
export enum RankType {
  DAY_RANK = 2,
  GROUP_RANK = 6,
  /** All rounds of a match after the first one. */
  LATER_ROUND = 10,
  /** The round of a match that is a tutorial. */
  GUIDED_ROUND = 11,
  /** The first real round of a match. */
  FIRST_ROUND = 12,
}

/** Returns the list for a round of a match. Round 0 is the tutorial. */
export const rankTypeOfRound = (round: number): RankType =>
  [RankType.GUIDED_ROUND, RankType.FIRST_ROUND][round] ?? RankType.LATER_ROUND;

/** Returns the rewards for one list of an event. The first row is for the first place. */
export function prizesOf(
  rows: readonly Readonly<ActivityRankRewardModel>[],
  event: EnActivityType,
  list: RankType,
): readonly Readonly<ActivityRankRewardModel>[] {
  return rows.filter(({ activityType, rankType }) => activityType === event && Number(rankType) === list);
}
