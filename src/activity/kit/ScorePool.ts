interface PoolRules {
  /** Energy for one point. */
  readonly energyPerPoint: () => number;
  /** Only whole points come in; the rest waits for more energy until the game ends. Else hundredths do. */
  readonly whole?: true;
  /** While it answers false nothing comes in or goes out. */
  readonly isOpen?: () => boolean;
}

/**
 * The hidden points of events that give more to whoever plays more: energy fills the pool, what the event gives away
 * empties it, and chances grow with what lies in it. It may fall below zero.
 *
 *     readonly pool = new ScorePool(() => this.record, 'scorePool', { energyPerPoint: () => packNumber('balloonEnergy') });
 */
export class ScorePool<Field extends string> {
  private readonly record: () => Record<Field, number> | undefined;
  private rest = 0;

  constructor(
    record: () => NoInfer<Record<Field, number>> | undefined,
    private readonly field: Field,
    private readonly rules: PoolRules,
  ) {
    this.record = record;
  }

  get points(): number {
    return this.record()?.[this.field] ?? 0;
  }

  fill(energy: number): void {
    const price = this.rules.energyPerPoint();
    if (!this.rules.whole) {
      this.add(Math.floor((energy * 100) / price) / 100);
      return;
    }
    this.rest += energy;
    const points = Math.floor(this.rest / price);
    this.rest -= points * price;
    this.add(points);
  }

  add(points: number): void {
    const record = this.record();
    if (!record || this.rules.isOpen?.() === false) return;
    record[this.field] = Math.round((record[this.field] + points) * 100) / 100;
  }

  /** For something that the event gives away. */
  spend(points: number): void {
    this.add(-points);
  }

  /** A chance in percent: `base` with an empty pool, and one more for so many points in it. */
  chance(base: number, pointsPerPercent: number): number {
    return base + this.points / pointsPerPercent;
  }
}
