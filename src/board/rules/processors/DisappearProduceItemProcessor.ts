/*
 * Uses up one production of a producer and builds the item from the drawn entry. The result also
 * says whether the producer must go, which is decided anew after the operator has run.
 */
import { registerClass } from '#framework/classes/registry';
import { DisappearProduceItem } from '../../items/DisappearProduceItem';
import type { ProduceItem } from '../../items/ProduceItem';
import type { ProduceEntry } from '../../items/producerStock';
import type { ProduceContext } from '../../producers/Operator';
import { BornResult } from '../BornResult';
import { ProducerProcessor } from './ProducerProcessor';

/** Gives items until the stock is empty. Then the producer disappears. */
@registerClass('DisappearProduceItemProcessor')
export class DisappearProduceItemProcessor extends ProducerProcessor {
  onBorn(producer: ProduceItem, entry: ProduceEntry | undefined, context?: ProduceContext): BornResult {
    // A producer that is already used up gives no item. The result is a failure, yet it still asks
    // for the removal.
    if (shouldDisappear(producer)) {
      return BornResult.failure().setDisappear(true).setDescription('Should disappear');
    }
    producer.operator.execute(context);
    // Without an entry, the production counts but no item is born.
    return BornResult.success
      .setBornItem(entry && this.handleItemCreation(entry))
      .setDisappear(shouldDisappear(producer));
  }
}

const shouldDisappear = (producer: ProduceItem): boolean =>
  producer instanceof DisappearProduceItem && producer.shouldDisappear;
