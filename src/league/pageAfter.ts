import { EnRankType as List } from '#schema/pb';
import type { RankList } from './RankLists';

const PAGE_SIZE = 20;
/** In the peak list and the lists of regions, the game stops loading from the top once it has this many places. */
const MAX_TOP_PLACES = 100;
const PLACES_AROUND_PLAYER = 3;

export interface PageRequest {
  readonly pageRankId: number;
  readonly pageCount: number;
}

/** Returns the next page to load for a list. undefined if no further page is needed. */
export function pageAfter(type: List, { rankList, selfRank }: RankList): PageRequest | undefined {
  const held = rankList.length;
  if (held < MAX_TOP_PLACES || type === List.RANK_TYPE_WEEK) return { pageRankId: held, pageCount: PAGE_SIZE };
  if (type !== List.RANK_TYPE_TOTAL || held > MAX_TOP_PLACES || selfRank <= MAX_TOP_PLACES) return undefined;
  const pageRankId = Math.max(held, selfRank - PLACES_AROUND_PLAYER - 1);
  return { pageRankId, pageCount: selfRank + PLACES_AROUND_PLAYER - pageRankId };
}
