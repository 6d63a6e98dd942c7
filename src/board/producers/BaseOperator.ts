/*
 * Applies one request to a list of consumers in their given order, and keeps no state besides that
 * list.
 */
import { BornActionResult } from '../items/ItemDefine';
import type { ItemConsumer, Operator, ProduceContext } from './Operator';

/** Combines several consumers, such as energy and stock. `calibrate()` returns true if there is enough of each. */
export class BaseOperator implements Operator {
  constructor(readonly consumers: readonly ItemConsumer[]) {}

  calibrate(context: ProduceContext): boolean {
    // An empty list gives true.
    return this.consumers.every((consumer) => consumer.satisfy(context));
  }

  /**
   * Consumes without a check of its own, so call it only after `calibrate()` has returned true for
   * the same context.
   */
  execute(context: ProduceContext = { excludeDoubleBet: false }): void {
    for (const consumer of this.consumers) consumer.consume(context);
  }

  reason(context: ProduceContext): BornActionResult {
    // The first unsatisfied consumer in list order gives the reason; if all are satisfied, the
    // answer is `Failure`.
    return this.consumers.find((consumer) => !consumer.satisfy(context))?.reason() ?? BornActionResult.Failure;
  }

  recover(): void {
    for (const consumer of this.consumers) consumer.recover?.();
  }

  unlock(): void {
    for (const consumer of this.consumers) consumer.unlock?.();
  }

  resume(): void {
    for (const consumer of this.consumers) consumer.resume?.();
  }

  stop(): void {
    for (const consumer of this.consumers) consumer.stop?.();
  }

  speedUp(seconds: number): void {
    for (const consumer of this.consumers) consumer.speedUp?.(seconds);
  }
}
