import { EnRankType as List } from '#schema/pb';
import type { RankList } from './RankLists';

const PAGE = 20;
/** Long lists are shown so far; of the peak list then come the places around the player. */
const SHOWN = 100;
const AROUND = 3;

export interface PageWish {
  readonly pageRankId: number;
  readonly pageCount: number;
}

/** What to ask for when a list has been read to its end; nothing when that was all. */
export function pageAfter(type: List, { rankList, selfRank }: RankList): PageWish | undefined {
  const held = rankList.length;
  if (held < SHOWN || type === List.RANK_TYPE_WEEK) return { pageRankId: held, pageCount: PAGE };
  if (type !== List.RANK_TYPE_TOTAL || held > SHOWN || selfRank <= SHOWN) return undefined;
  const pageRankId = Math.max(held, selfRank - AROUND - 1);
  return { pageRankId, pageCount: selfRank + AROUND - pageRankId };
}
