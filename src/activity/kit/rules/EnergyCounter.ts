interface EnergyCounterRules<Score extends string, Target extends string> {
  /** Save field with the spent energy that counts towards the next reward. */
  readonly score: Score;
  /**
   * Save field with the energy needed for the next reward. Set it if `price` is random, so that the drawn value is
   * saved.
   */
  readonly target?: Target;
  /** Energy needed for one reward. */
  readonly price: () => number;
  /** True to discard energy beyond the price. By default it counts towards the next reward. */
  readonly discardsRest?: true;
}

/**
 * Counts spent energy until it is enough for a reward, such as a pickaxe or a shell. `energySpentOn` returns the energy
 * that a production costs.
 *
 *     private readonly energyCounter = new EnergyCounter(() => this.record, {
 *       score: 'shellScore',
 *       target: 'shellTragetScore',
 *       price: () => randomAround(packNumber('shellEnergy'), packNumber('shellEnergySpread')),
 *     });
 */
export class EnergyCounter<Score extends string, Target extends string = never> {
  private readonly record: () => Record<Score | Target, number> | undefined;

  constructor(
    record: () => NoInfer<Record<Score | Target, number>> | undefined,
    private readonly rules: EnergyCounterRules<Score, Target>,
  ) {
    this.record = record;
  }

  /** Energy needed for the next reward. */
  get target(): number {
    const [record, { target }] = [this.record(), this.rules];
    if (!record || target === undefined) return this.rules.price();
    if (record[target] <= 0) this.drawTarget();
    return record[target];
  }

  /** Calls `price` for the next reward and saves the result. Does nothing if the rules have no `target` field. */
  drawTarget(): void {
    const [record, { target }] = [this.record(), this.rules];
    if (record && target !== undefined) record[target] = this.rules.price();
  }

  /**
   * Adds spent energy. Returns true if the player gets a reward, at most one for each call. With `isGuaranteed`, any
   * amount above 0 is enough.
   */
  addEnergy(energy: number, isGuaranteed = false): boolean {
    const [record, { score, discardsRest }] = [this.record(), this.rules];
    if (!record || energy <= 0) return false;
    record[score] += energy;
    const { target } = this;
    if (!isGuaranteed && record[score] < target) return false;
    record[score] = discardsRest ? 0 : Math.max(0, record[score] - target);
    this.drawTarget();
    return true;
  }
}

/** Random integer from `mean - spread` to `mean + spread`. The two limits are half as likely as the other values. */
export const randomAround = (mean: number, spread: number): number =>
  mean - spread + Math.round(Math.random() * 2 * spread);
