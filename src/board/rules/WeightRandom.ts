import { Logger } from '#framework/host/Logger';

/** One entry of a random draw. */
export class WeightRandomItem<Data = undefined> {
  constructor(
    readonly id: unknown,
    readonly weight = 0,
    readonly rawData?: Data,
  ) {}
}

/**
 * Draws one of several weighted entries. The same seed always draws the same entry, except 0, which draws at random.
 */
export class WeightRandom<Data = undefined> {
  private readonly items: WeightRandomItem<Data>[] = [];

  constructor(readonly seed = 0) {}

  get count(): number {
    return this.items.length;
  }

  private get total(): number {
    return this.items.reduce((sum, item) => sum + item.weight, 0);
  }

  /** Chance of each entry in `next()`, from 0 to 1. The order is the same as that of the entries. */
  get chances(): readonly number[] {
    const { total } = this;
    return this.items.map(({ weight }, i) => (i ? weight : weight + 1) / (total + 1));
  }

  addItem(id: unknown, weight: number, rawData?: Data): void {
    this.items.push(new WeightRandomItem(id, weight, rawData));
  }

  addItems(...items: readonly WeightRandomItem<Data>[]): void {
    for (const { id, weight, rawData } of items) this.addItem(id, weight, rawData);
  }

  removeItem(id: unknown): void {
    const index = this.items.findIndex((item) => String(item.id) === String(id));
    if (index >= 0) this.items.splice(index, 1);
  }

  clear(): void {
    this.items.length = 0;
  }

  /**
   * Draws an entry by its weight. The first entry has a slightly higher chance, because 0 and the sum of the weights
   * can both be drawn.
   */
  next(): WeightRandomItem<Data> | undefined {
    const { total } = this;
    const drawn = this.draw(total);
    if (drawn === undefined) return undefined;
    const item = this.at(drawn);
    if (!item) Logger.error(`RandomItem failed random: ${drawn}, total: ${total}`);
    return item;
  }

  /**
   * Like `next()`, but can also draw nothing, and then returns undefined. The weights are chances out of `total`, so by
   * default they are percentages.
   */
  fixRateNext(total = 100): WeightRandomItem<Data> | undefined {
    const drawn = this.draw(total);
    return drawn === undefined ? undefined : this.at(drawn);
  }

  private draw(total: number): number | undefined {
    if (this.items.length > 0) return Math.floor((this.seed ? hashSeed(this.seed) : Math.random()) * (total + 1));
    Logger.error('RandomItem empty.');
    return undefined;
  }

  private at(drawn: number): WeightRandomItem<Data> | undefined {
    let sum = 0;
    return this.items.find((item) => {
      sum += item.weight;
      return drawn <= sum;
    });
  }
}

/** Returns a number from 0 to less than 1. Similar seeds give very different numbers. */
function hashSeed(seed: number): number {
  let mixed = (seed + 0x6d2b79f5) | 0;
  mixed = Math.imul(mixed ^ (mixed >>> 15), mixed | 1);
  mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
  return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
}
