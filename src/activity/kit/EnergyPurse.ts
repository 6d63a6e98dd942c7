interface PurseRules<Score extends string, Target extends string> {
  /** The field with the energy spent since the last thing. */
  readonly score: Score;
  /** The field with what the next thing needs, when that is drawn anew each time. */
  readonly target?: Target;
  /** Energy for one thing. */
  readonly price: () => number;
  /** What was spent beyond the price counts for nothing. */
  readonly dropsRest?: true;
}

/**
 * Counts the energy for which an event gives things: pickaxes, shells, tickets. `energySpentOn` tells what a production
 * counts.
 *
 *     readonly purse = new EnergyPurse(() => this.record, {
 *       score: 'shellScore',
 *       target: 'shellTragetScore',
 *       price: () => around(packNumber('shellEnergy'), packNumber('shellEnergySpread')),
 *     });
 */
export class EnergyPurse<Score extends string, Target extends string = never> {
  private readonly record: () => Record<Score | Target, number> | undefined;

  constructor(
    record: () => NoInfer<Record<Score | Target, number>> | undefined,
    private readonly rules: PurseRules<Score, Target>,
  ) {
    this.record = record;
  }

  /** Energy for the next thing. */
  get target(): number {
    const [record, { target }] = [this.record(), this.rules];
    if (!record || target === undefined) return this.rules.price();
    if (record[target] <= 0) this.drawTarget();
    return record[target];
  }

  /** Also for the first thing of a run; later ones draw their own. */
  drawTarget(): void {
    const [record, { target }] = [this.record(), this.rules];
    if (record && target !== undefined) record[target] = this.rules.price();
  }

  /** True when a thing is due, one at most for each production; a `gift` is due whatever was spent. */
  addEnergy(energy: number, gift = false): boolean {
    const [record, { score, dropsRest }] = [this.record(), this.rules];
    if (!record || energy <= 0) return false;
    record[score] += energy;
    const { target } = this;
    if (!gift && record[score] < target) return false;
    record[score] = dropsRest ? 0 : Math.max(0, record[score] - target);
    this.drawTarget();
    return true;
  }
}

/** A whole number from `mean - spread` to `mean + spread`; the outermost two come half as often as the others. */
export const randomAround = (mean: number, spread: number): number =>
  mean - spread + Math.round(Math.random() * 2 * spread);
