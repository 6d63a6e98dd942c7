import { askServer } from '#net/askServer';
import { make } from '#schema/codec';
import {
  type EnRankType,
  type NcGetActivityRank,
  NcGetActivityRankSchema,
  NsGetActivityRankSchema,
  type RankEntry,
} from '#schema/pb';

/** Which list of the league: of this week (0) or of the last one (-1), of a province or a city. */
export interface ListName {
  readonly rankType: EnRankType;
  readonly rankDay: number;
  /** "1" for the player's city. */
  readonly activityParam: string;
}

/** The places of one list that have been loaded so far. */
export interface RankList {
  readonly rankList: readonly RankEntry[];
  /** 0 for a player without a place. */
  readonly selfRank: number;
  readonly selfValue: number;
  /** What the last place of the whole list has. */
  readonly lastValue: number;
  /** Nothing comes after what is loaded. */
  readonly isComplete: boolean;
}

interface LoadedList {
  list: RankList;
  isLoaded: boolean;
  loading?: Promise<void> | undefined;
}

const EMPTY: RankList = { rankList: [], selfRank: 0, selfValue: 0, lastValue: 0, isComplete: false };
const keyOf = ({ rankType, rankDay, activityParam }: ListName): string => `${rankType}:${rankDay}:${activityParam}`;

/**
 * The lists that the page has loaded. Each is asked for one page at a time, and a reply fills the list that asked: one
 * that was cleared meanwhile is gone with it.
 */
export class RankLists {
  private readonly lists = new Map<string, LoadedList>();

  constructor(private readonly activityId: () => string) {}

  /** Nothing until its first page has come. */
  get(name: ListName): RankList | undefined {
    const held = this.lists.get(keyOf(name));
    return held?.isLoaded ? held.list : undefined;
  }

  /** No more pages are wanted. */
  markComplete(name: ListName): void {
    const held = this.lists.get(keyOf(name));
    if (held) held.list = { ...held.list, isComplete: true };
  }

  clear(shouldClear: (name: string) => boolean = () => true): void {
    for (const key of [...this.lists.keys()]) if (shouldClear(key)) this.lists.delete(key);
  }

  clearType(type: EnRankType): void {
    this.clear((key) => key.startsWith(`${type}:`));
  }

  /** Rejects when no answer came; whoever asks twice waits for the same page. */
  load(name: ListName, pageRankId: number, pageCount: number): Promise<void> {
    const key = keyOf(name);
    const held = this.lists.get(key) ?? { list: EMPTY, isLoaded: false };
    this.lists.set(key, held);
    held.loading ??= this.fetch(held, { ...name, pageRankId, pageCount }).finally(() => {
      held.loading = undefined;
    });
    return held.loading;
  }

  private async fetch(held: LoadedList, wish: Partial<NcGetActivityRank>): Promise<void> {
    const message = make(NcGetActivityRankSchema, { ...wish, activityId: this.activityId() });
    const page = await askServer(message, NsGetActivityRankSchema);
    const { rankList, selfRank, selfValue, peakLastRank } = page;
    const { list } = held;
    held.isLoaded = true;
    if (!rankList.length) {
      held.list = { ...list, isComplete: true };
      return;
    }
    // Places may have moved since the page before.
    const last = list.rankList.at(-1)?.rankId ?? 0;
    const rows = [...list.rankList, ...rankList.filter(({ rankId }) => rankId > last)];
    held.list = { rankList: rows, selfRank, selfValue, lastValue: peakLastRank?.value ?? 0, isComplete: false };
  }
}
