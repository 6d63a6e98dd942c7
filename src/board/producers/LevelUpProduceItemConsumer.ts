import type { ProduceContext } from './Operator';
import { ProduceItemConsumer } from './ProduceItemConsumer';

/** The stock of a producer that grows. A tap takes one unit if the producer can give items, also with a double bet. */
export class LevelUpProduceItemConsumer extends ProduceItemConsumer {
  override consume(context: ProduceContext): void {
    if (this.item.itemConfig?.createData.length && !this.isFree(context)) this.item.minusOneProduceCount();
  }
}
