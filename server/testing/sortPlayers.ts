import type { RankEntry } from '#schema/pb';

/** Sorts the players of a match by their scores, as the game does. Uses their places if scores are equal. */
export const sortPlayers = (list: readonly RankEntry[]): RankEntry[] =>
  list.toSorted((a, b) => b.value - a.value || a.rankId - b.rankId);
