const RANGE = 2 ** 31;

/**
 * Draws that anybody with the same seed repeats. Seeds are kept in the save, so the arithmetic must stay as it is:
 * doubles that round the product and the sum, each for itself.
 */
export class RandomGenerator {
  seed: number;

  constructor(seed = 0) {
    this.seed = seed || RandomGenerator.generateSeed();
  }

  /** From 0 up to 1, 1 excluded. */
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
