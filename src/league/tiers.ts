import { EnRankType as List, type RankEntry } from '#schema/pb';
import type { RankList } from './RankLists';

/** A range of places in the results of last week. */
export interface Tier {
  /** The first and the last place as a text, such as "4-50". */
  readonly levelListRange: string;
  /** Stars of the first player below the tier. If this player is not loaded, the stars of the last known player. */
  readonly levelStarNum: number;
  /** The first players of the tier, whose avatars are shown. */
  readonly levelUserInfos: readonly RankEntry[];
}

const BOUNDS: Readonly<Record<number, readonly (readonly [first: number, last: number])[]>> = {
  [List.RANK_TYPE_TOTAL]: [
    [4, 50],
    [51, 100],
    [101, 1000],
  ],
  [List.RANK_TYPE_REGION]: [
    [4, 10],
    [11, 50],
    [51, 100],
  ],
};
/** Number of avatars in the first tier. Each lower tier shows one more. */
const FIRST_TIER_AVATARS = 3;

export function tiersOf(type: List, { rankList, lastValue }: RankList): readonly Tier[] {
  return (BOUNDS[type] ?? []).flatMap(([first, last], i) => {
    const players = rankList.slice(first - 1, Math.min(last, first - 1 + FIRST_TIER_AVATARS + i));
    const end = players.at(-1);
    if (!end) return [];
    const isPartial = players.length < FIRST_TIER_AVATARS + i;
    const behind = rankList[last]?.value;
    const further = type === List.RANK_TYPE_TOTAL ? lastValue : (rankList.at(-1)?.value ?? 0);
    return {
      levelListRange: `${first}-${isPartial ? end.rankId : last}`,
      levelStarNum: isPartial ? end.value : (behind ?? further),
      levelUserInfos: players,
    };
  });
}
