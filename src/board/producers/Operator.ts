import type { BornActionResult } from '../items/ItemDefine';

/** What a production tells those who pay for it. */
export interface ProduceContext {
  /** This producer may give without touching its store. */
  isFreeToProduce?: (itemId: string) => boolean;
  /** The double bet does not count this time. */
  excludeDoubleBet?: boolean;
}

/** Something that a production uses up. */
export interface ItemConsumer {
  satisfy(context: ProduceContext): boolean;
  consume(context: ProduceContext): void;
  reason(): BornActionResult;
  recover?(): void;
  unlock?(): void;
  resume?(): void;
  stop?(): void;
  speedUp?(seconds: number): void;
}

/** Runs all that a producer's productions use up, and its refills. */
export interface Operator {
  calibrate(context: ProduceContext): boolean;
  execute(context?: ProduceContext): void;
  reason(context: ProduceContext): BornActionResult;
  recover(): void;
  unlock(): void;
  /** Goes on with a refill that ran when the game was closed. */
  resume(): void;
  /** The producer has left play. */
  stop(): void;
  speedUp(seconds: number): void;
}
