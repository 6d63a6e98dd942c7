import { EnRankType as List } from '#schema/pb';
import type { RankList } from './RankLists';

const PAGE_SIZE = 20;
/**
 * The peak list and the lists of regions show at most this many places from the top. After them, the peak list shows
 * the places around the player.
 */
const MAX_TOP_PLACES = 100;
const PLACES_AROUND_PLAYER = 3;

export interface PageRequest {
  readonly pageRankId: number;
  readonly pageCount: number;
}

/**
 * Returns the page to load when the player has scrolled to the end of a list. undefined if no further places are shown.
 */
export function pageAfter(type: List, { rankList, selfRank }: RankList): PageRequest | undefined {
  const held = rankList.length;
  if (held < MAX_TOP_PLACES || type === List.RANK_TYPE_WEEK) return { pageRankId: held, pageCount: PAGE_SIZE };
  if (type !== List.RANK_TYPE_TOTAL || held > MAX_TOP_PLACES || selfRank <= MAX_TOP_PLACES) return undefined;
  const pageRankId = Math.max(held, selfRank - PLACES_AROUND_PLAYER - 1);
  return { pageRankId, pageCount: selfRank + PLACES_AROUND_PLAYER - pageRankId };
}
