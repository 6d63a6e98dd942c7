import type { ProduceContext } from './Operator';
import { ProduceItemConsumer } from './ProduceItemConsumer';

/** The store of a producer that grows: growing costs nothing, giving one unit, never doubled. */
export class LevelUpProduceItemConsumer extends ProduceItemConsumer {
  override consume(context: ProduceContext): void {
    if (this.item.itemConfig?.createData.length && !this.isFree(context)) this.item.minusOneProduceCount();
  }
}
