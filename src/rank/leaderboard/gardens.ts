import { EnActivityRankLevelGroup as Tier } from '#schema/pb';

/*
 * Number of gardens. Each group of players belongs to a garden, whose name the leaderboard shows. The game server uses
 * this file, too.
 */

export const GARDEN_COUNT = 12;

/** Returns the tier for a player level. The cards of the gardens show it. */
export function tierOf(level: number): Tier {
  if (level <= 20) return Tier.ACTIVITY_RANK_LEVEL_GROUP_GUANG;
  return level <= 32 ? Tier.ACTIVITY_RANK_LEVEL_GROUP_HUI : Tier.ACTIVITY_RANK_LEVEL_GROUP_CHEN;
}

export const gardenOf = (group: number): number => ((group - 1) % GARDEN_COUNT) + 1;
