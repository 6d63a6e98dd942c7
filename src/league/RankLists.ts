import { askServer } from '#net/askServer';
import { make } from '#schema/codec';
import {
  type EnRankType,
  type NcGetActivityRank,
  NcGetActivityRankSchema,
  NsGetActivityRankSchema,
  type RankEntry,
} from '#schema/pb';

/** Identifies one list of the league. */
export interface ListName {
  readonly rankType: EnRankType;
  /** The week of the list: 0 for this week, -1 for last week. */
  readonly rankDay: number;
  /** "1" for the list of the player's city, otherwise empty. */
  readonly activityParam: string;
}

/** The part of a list that has been loaded so far. */
export interface RankList {
  readonly rankList: readonly RankEntry[];
  /** The player's place in the whole list. 0 if the player is not in it. */
  readonly selfRank: number;
  readonly selfValue: number;
  /** Stars of the last player in the whole list. 0 if the server does not send them. */
  readonly lastValue: number;
  /** True if no further page of the list will be loaded. */
  readonly isComplete: boolean;
}

interface LoadedList {
  list: RankList;
  isLoaded: boolean;
  loading?: Promise<void> | undefined;
}

const EMPTY_LIST: RankList = { rankList: [], selfRank: 0, selfValue: 0, lastValue: 0, isComplete: false };
const keyOf = ({ rankType, rankDay, activityParam }: ListName): string => `${rankType}:${rankDay}:${activityParam}`;

/** Stores the loaded lists of the league. If a list is cleared while it is being loaded, the response is ignored. */
export class RankLists {
  private readonly lists = new Map<string, LoadedList>();

  constructor(private readonly activityId: () => string) {}

  /** Returns the loaded part of a list. undefined until its first page is loaded. */
  get(name: ListName): RankList | undefined {
    const loadedList = this.lists.get(keyOf(name));
    return loadedList?.isLoaded ? loadedList.list : undefined;
  }

  /** Call this if no further page of the list is needed. */
  markComplete(name: ListName): void {
    const loadedList = this.lists.get(keyOf(name));
    if (loadedList) loadedList.list = { ...loadedList.list, isComplete: true };
  }

  clear(shouldClear: (name: string) => boolean = () => true): void {
    for (const key of [...this.lists.keys()]) if (shouldClear(key)) this.lists.delete(key);
  }

  clearType(type: EnRankType): void {
    this.clear((key) => key.startsWith(`${type}:`));
  }

  /**
   * Loads one page of the list. Rejects if the request fails. A second call during the request returns the same
   * promise.
   */
  load(name: ListName, pageRankId: number, pageCount: number): Promise<void> {
    const key = keyOf(name);
    const loadedList = this.lists.get(key) ?? { list: EMPTY_LIST, isLoaded: false };
    this.lists.set(key, loadedList);
    loadedList.loading ??= this.fetch(loadedList, { ...name, pageRankId, pageCount }).finally(() => {
      loadedList.loading = undefined;
    });
    return loadedList.loading;
  }

  private async fetch(loadedList: LoadedList, pageRequest: Partial<NcGetActivityRank>): Promise<void> {
    const message = make(NcGetActivityRankSchema, { ...pageRequest, activityId: this.activityId() });
    const page = await askServer(message, NsGetActivityRankSchema);
    const { rankList, selfRank, selfValue, peakLastRank } = page;
    const { list } = loadedList;
    loadedList.isLoaded = true;
    if (!rankList.length) {
      loadedList.list = { ...list, isComplete: true };
      return;
    }
    // Leaves out places that are already in the list.
    const last = list.rankList.at(-1)?.rankId ?? 0;
    const rows = [...list.rankList, ...rankList.filter(({ rankId }) => rankId > last)];
    loadedList.list = { rankList: rows, selfRank, selfValue, lastValue: peakLastRank?.value ?? 0, isComplete: false };
  }
}
