import { EnActivityRankLevelGroup as Tier } from '#schema/pb';

/* The gardens in which the players of a pass meet. The game server reads them with the same code. */

export const GARDEN_COUNT = 12;

/** Who is far compares himself with others who are. */
export function tierOf(level: number): Tier {
  if (level <= 20) return Tier.ACTIVITY_RANK_LEVEL_GROUP_GUANG;
  return level <= 32 ? Tier.ACTIVITY_RANK_LEVEL_GROUP_HUI : Tier.ACTIVITY_RANK_LEVEL_GROUP_CHEN;
}

/** The garden that stands for a group. */
export const gardenOf = (group: number): number => ((group - 1) % GARDEN_COUNT) + 1;
