import type { BornActionResult } from '../items/ItemDefine';

/** Exceptions from the normal cost of one production. */
export interface ProduceContext {
  /** True if this producer can give items now without using up its stock. */
  isFreeToProduce?: (itemId: string) => boolean;
  excludeDoubleBet?: boolean;
}

/** Something that a production needs and uses up, such as energy. */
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

/** Checks and takes what a producer needs for a production, and controls its refills. */
export interface Operator {
  calibrate(context: ProduceContext): boolean;
  execute(context?: ProduceContext): void;
  reason(context: ProduceContext): BornActionResult;
  recover(): void;
  unlock(): void;
  /** Continues a refill that has already begun. */
  resume(): void;
  /** Stops the timer that ends the current refill. */
  stop(): void;
  speedUp(seconds: number): void;
}
