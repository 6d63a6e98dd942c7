interface HistoryRules<Entry> {
  /** Saved entries, newest first. */
  readonly entries: () => readonly Entry[];
  readonly write: (entries: Entry[]) => void;
  /** Maximum number of entries. Older ones are deleted. */
  readonly most: number;
}

/**
 * The latest results of an event, such as rewards. `registerRewardHistory` creates the window that shows them.
 *
 *     readonly latestRewards = new RewardHistory<TimeMap>({
 *       entries: () => this.record?.rewardList ?? [],
 *       write: (rewardList) => this.record && Object.assign(this.record, { rewardList }),
 *       most: MAX_LATEST_REWARDS,
 *     });
 */
export class RewardHistory<Entry> {
  constructor(private readonly rules: HistoryRules<Entry>) {}

  get entries(): readonly Entry[] {
    return this.rules.entries();
  }

  /** Adds entries at the top of the list, in the given order. */
  add(...entries: readonly Entry[]): void {
    this.rules.write([...entries, ...this.entries].slice(0, this.rules.most));
  }

  /** Entries of one page. `number` starts at 0. Empty after the last page. */
  page(number: number, size: number): readonly Entry[] {
    return this.entries.slice(number * size, (number + 1) * size);
  }
}
