import type { ProduceContext } from './Operator';
import { ProduceItemConsumer } from './ProduceItemConsumer';

/** The stock of a `LevelUpProduceItem`. A production takes at most one unit, even with the double bet. */
export class LevelUpProduceItemConsumer extends ProduceItemConsumer {
  override consume(context: ProduceContext): void {
    if (this.item.itemConfig?.createData.length && !this.isFree(context)) this.item.minusOneProduceCount();
  }
}
