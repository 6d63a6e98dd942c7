import type { ProduceContext } from './Operator';
import { ProduceItemConsumer } from './ProduceItemConsumer';

/**
 * The stock of a producer that grows. A tap takes one unit, even with a double bet. It takes none if the producer gives
 * no items yet.
 */
export class LevelUpProduceItemConsumer extends ProduceItemConsumer {
  override consume(context: ProduceContext): void {
    if (this.item.itemConfig?.createData.length && !this.isFree(context)) this.item.minusOneProduceCount();
  }
}
