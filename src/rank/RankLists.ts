import { Logger } from '#framework/host/Logger';
import { dayNumber } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import type { NsGetActivityRank, EnRankType as RankType } from '#schema/pb';
import type { RankedPlayer } from './common/RankedPlayer';

/** The part of a list that has been loaded so far. */
export interface RankList {
  readonly rankList: readonly RankedPlayer[];
  /** The player's place. 0 if the player is not in the list. */
  readonly selfRank: number;
  readonly selfValue: number;
  /** True if there are no more places to load, because the server has returned an empty page. */
  readonly isComplete: boolean;
}

/** A request for the places after the place `pageRankId`. */
export interface RankPageRequest {
  readonly rankType: RankType;
  /** The day of the list: 0 for today, -1 for yesterday. */
  readonly rankDay: number;
  readonly pageRankId: number;
}

type RequestPage = (pageRequest: RankPageRequest) => Promise<NsGetActivityRank>;

/**
 * The lists of one ranking, which are loaded page by page. A response is ignored if the lists were cleared or the day
 * has changed since the request.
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

  /** Loads the next page of a list. Resolves to false if the request fails. */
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
    const loadedList = lists.get(key);
    try {
      const page = await this.requestPage({ rankType, rankDay, pageRankId: loadedList?.rankList.length ?? 0 });
      this.clearAfterMidnight();
      if (lists === this.lists) lists.set(key, addPage(loadedList, page));
      return true;
    } catch (error) {
      Logger.warn(`The ranking list ${key} could not be loaded.`, error);
      return false;
    } finally {
      requests.delete(key);
    }
  }

  /** Removes all lists when a new day has begun, because the lists of today are now those of yesterday. */
  private clearAfterMidnight(): void {
    const today = dayNumber(TickManager.timestamp);
    if (today !== this.day) this.clear();
    this.day = today;
  }
}

const keyOf = (rankType: RankType, rankDay: number): string => `${rankType}:${rankDay}`;

/** Returns the list with the new page at its end. If the page is empty, the list is complete. */
function addPage(loadedList: RankList | undefined, { rankList, selfRank, selfValue }: NsGetActivityRank): RankList {
  if (!rankList.length) return { rankList: [], selfRank, selfValue, ...loadedList, isComplete: true };
  return { rankList: [...(loadedList?.rankList ?? []), ...rankList], selfRank, selfValue, isComplete: false };
}
