import { randomElement } from '#framework/utils/lists';
import { GARDEN_COUNT } from './gardens';

/** Proposes gardens at random. Starts to repeat gardens only when all were proposed. */
export class GardenPool {
  private left: number[] = [];

  constructor(private readonly random = Math.random) {}

  /** Returns `count` different gardens, without `excludedGarden`. */
  draw(count: number, excludedGarden?: number): number[] {
    const drawn: number[] = [];
    while (drawn.length < count) {
      const isAvailable = (garden: number) => garden !== excludedGarden && !drawn.includes(garden);
      if (!this.left.some(isAvailable)) this.left = Array.from({ length: GARDEN_COUNT }, (_, i) => i + 1);
      const free = this.left.filter(isAvailable);
      const next = randomElement(free, this.random) ?? 1;
      this.left = this.left.filter((garden) => garden !== next && garden !== excludedGarden);
      drawn.push(next);
    }
    return drawn;
  }
}
