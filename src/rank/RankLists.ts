import { dayNumber } from '#framework/GameDate';
import { Logger } from '#framework/Logger';
import { TickManager } from '#framework/TickManager';
import type { NsGetActivityRank, EnRankType as RankType } from '#schema/pb';
import type { RankedPlayer } from './common/RankedPlayer';

/** A list as far as it has come. */
export interface RankList {
  readonly rankList: readonly RankedPlayer[];
  /** The player's own place, 0 without one. */
  readonly selfRank: number;
  readonly selfValue: number;
  /** There are no further places. */
  readonly isComplete: boolean;
}

/** What to ask the server for: the places behind the `pageRankId` that are known. */
export interface RankPageRequest {
  readonly rankType: RankType;
  /** 0 is today, -1 yesterday. */
  readonly rankDay: number;
  readonly pageRankId: number;
}

type RequestPage = (wish: RankPageRequest) => Promise<NsGetActivityRank>;

/**
 * The lists of one ranking, as the server tells them page by page. Each has one request under way at most, so pages
 * come in order and once; answers from before `clear`, or from another day, are dropped.
 */
export class RankLists {
  private lists = new Map<string, RankList>();
  private requests = new Map<string, Promise<boolean>>();
  private day = 0;

  constructor(private readonly requestPage: RequestPage) {}

  get(rankType: RankType, rankDay = 0): RankList | undefined {
    this.clearAfterMidnight();
    return this.lists.get(keyOf(rankType, rankDay));
  }

  isLoading(rankType: RankType, rankDay = 0): boolean {
    this.clearAfterMidnight();
    return this.requests.has(keyOf(rankType, rankDay));
  }

  /** Fetches the next places. False when none could be had. */
  loadMore(rankType: RankType, rankDay = 0): Promise<boolean> {
    this.clearAfterMidnight();
    const key = keyOf(rankType, rankDay);
    if (this.lists.get(key)?.isComplete) return Promise.resolve(true);
    const known = this.requests.get(key);
    if (known) return known;
    const request = this.fetch(key, rankType, rankDay);
    this.requests.set(key, request);
    return request;
  }

  clear(): void {
    this.lists = new Map();
    this.requests = new Map();
  }

  private async fetch(key: string, rankType: RankType, rankDay: number): Promise<boolean> {
    const { lists, requests } = this;
    const held = lists.get(key);
    try {
      const page = await this.requestPage({ rankType, rankDay, pageRankId: held?.rankList.length ?? 0 });
      this.clearAfterMidnight();
      if (lists === this.lists) lists.set(key, addPage(held, page));
      return true;
    } catch (error) {
      Logger.warn(`The ranking ${key} could not be fetched.`, error);
      return false;
    } finally {
      requests.delete(key);
    }
  }

  /** At midnight today's lists become yesterday's, and end differently. */
  private clearAfterMidnight(): void {
    const today = dayNumber(TickManager.timestamp);
    if (today !== this.day) this.clear();
    this.day = today;
  }
}

const keyOf = (rankType: RankType, rankDay: number): string => `${rankType}:${rankDay}`;

/** An empty page ends a list, and knows nothing of the player. */
function addPage(held: RankList | undefined, { rankList, selfRank, selfValue }: NsGetActivityRank): RankList {
  if (!rankList.length) return { rankList: [], selfRank, selfValue, ...held, isComplete: true };
  return { rankList: [...(held?.rankList ?? []), ...rankList], selfRank, selfValue, isComplete: false };
}
