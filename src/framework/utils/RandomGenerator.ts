const RANGE = 2 ** 31;

/**
 * Generates the same random numbers for the same seed. The seed 0 is replaced by a random one.
 * Don't change the formula, because saves contain seeds. Its products are so large that they are rounded. Exact
 * integers would give other numbers.
 */
export class RandomGenerator {
  seed: number;

  constructor(seed = 0) {
    this.seed = seed || RandomGenerator.generateSeed();
  }

  /** Returns 0 or more, but less than 1. */
  random(): number {
    const drawn = this.seed / RANGE;
    this.seed = RandomGenerator.updateSeed(this.seed);
    return drawn;
  }

  static generateSeed(): number {
    return Math.floor(RANGE * Math.random());
  }

  static updateSeed(seed: number): number {
    return (1103515245 * (seed || RandomGenerator.generateSeed()) + 12345) % RANGE;
  }
}
