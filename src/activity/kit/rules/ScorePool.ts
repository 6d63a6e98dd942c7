interface PoolRules {
  /** Energy needed for one point. */
  readonly energyPerPoint: () => number;
  /** True if `fill` adds only whole points. By default, it adds points with up to two decimals. */
  readonly onlyWholePoints?: true;
  /** Returns true while points can be added and spent. By default, always. */
  readonly isOpen?: () => boolean;
}

/**
 * Points that raise the chance of a random result in an event (see `chance()`). Spent energy adds points, `spend`
 * subtracts them. The number can be negative.
 *
 *     readonly pool = new ScorePool(() => this.record, 'scorePool', {
 *       energyPerPoint: () => packNumber(this.numbers.energyPerPoint),
 *       isOpen: () => this.isPlayable,
 *     });
 */
export class ScorePool<Field extends string> {
  private readonly record: () => Record<Field, number> | undefined;
  private unusedEnergy = 0;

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
    if (!this.rules.onlyWholePoints) {
      this.add(Math.floor((energy * 100) / price) / 100);
      return;
    }
    this.unusedEnergy += energy;
    const points = Math.floor(this.unusedEnergy / price);
    this.unusedEnergy -= points * price;
    this.add(points);
  }

  add(points: number): void {
    const record = this.record();
    if (!record || this.rules.isOpen?.() === false) return;
    record[this.field] = Math.round((record[this.field] + points) * 100) / 100;
  }

  spend(points: number): void {
    this.add(-points);
  }

  /** Chance in percent: `base`, plus 1 for each `pointsPerPercent` points. */
  chance(base: number, pointsPerPercent: number): number {
    return base + this.points / pointsPerPercent;
  }
}
