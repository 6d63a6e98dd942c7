import { RandomGenerator } from '#framework/utils/RandomGenerator';
import { ManualClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import { PaymentServer } from './PaymentServer';
import type { PaymentPage } from './paymentPage';

export const FRAME_SECONDS = 0.1;
export const MINUTE = 60;

/** A simulated player with a phone. All decisions depend on the seed. */
export abstract class SimulatedPayer {
  /** What has happened, for reports. */
  steps: string[] = [];
  protected readonly random: RandomGenerator;
  /** Separate numbers for the connection, so that the player's decisions don't depend on the number of requests. */
  protected readonly connection: RandomGenerator;
  protected readonly clock = new ManualClock();
  protected readonly storage = new MemoryStore();
  protected readonly server = new PaymentServer();
  protected page: PaymentPage | undefined;

  constructor(seed: number) {
    this.random = new RandomGenerator(seed);
    this.connection = new RandomGenerator(seed);
  }

  /** Lets time pass, in the game and outside of it. */
  protected async pass(seconds: number): Promise<void> {
    const frame = seconds < MINUTE ? FRAME_SECONDS : 5 * FRAME_SECONDS;
    for (let time = 0; time < seconds; time += frame) {
      this.clock.forward(1000 * frame);
      this.page?.frame(frame);
      await new Promise((resolve) => setImmediate(resolve));
    }
  }

  protected note(step: string): void {
    this.steps.push(step);
  }

  /** True with this probability, from 0 to 1. */
  protected chance(share: number): boolean {
    return this.random.random() < share;
  }

  protected below(limit: number): number {
    return Math.floor(this.random.random() * limit);
  }

  protected oneOf<T>(list: readonly T[]): T {
    return list[this.below(list.length)] as T;
  }
}
