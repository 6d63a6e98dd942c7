interface Pages<Entry> {
  /** The newest first; they lie in the save or on the device. */
  readonly entries: () => readonly Entry[];
  readonly write: (entries: Entry[]) => void;
  /** Older ones are forgotten. */
  readonly most: number;
}

/**
 * The latest prizes of an event. `registerPrizeBook` shows them page by page.
 *
 *     readonly prizes = new PrizeBook<pb.TimeMap>({
 *       entries: () => this.record.rewardList,
 *       write: (entries) => Object.assign(this.record, { rewardList: entries }),
 *       most: 10,
 *     });
 */
export class PrizeBook<Entry> {
  constructor(private readonly rules: Pages<Entry>) {}

  get entries(): readonly Entry[] {
    return this.rules.entries();
  }

  /** Of several that come together the first stands on top. */
  add(...entries: readonly Entry[]): void {
    this.rules.write([...entries, ...this.entries].slice(0, this.rules.most));
  }

  /** From 0 on; none beyond the last one. */
  page(number: number, size: number): readonly Entry[] {
    return this.entries.slice(number * size, (number + 1) * size);
  }
}
