/*
 * Carries out a production that has passed the checks in `ProducerProcessor.born`: the producer's
 * operator executes with the given context and then recovers, and the drawn entry becomes the born
 * item. Without an entry, the result is still a success but has no item.
 */
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import type { ProduceItem } from '../../items/ProduceItem';
import type { ProduceEntry } from '../../items/producerStock';
import type { ProduceContext } from '../../producers/Operator';
import { BornResult } from '../BornResult';
import { ProducerProcessor } from './ProducerProcessor';

@registerClass('TapProduceItemProcessor')
export class TapProduceItemProcessor extends ProducerProcessor {
  onBorn(producer: ProduceItem, entry: ProduceEntry | undefined, context?: ProduceContext): BornResult {
    producer.operator.execute(context);
    producer.operator.recover();
    return BornResult.success.setBornItem(entry && this.handleItemCreation(entry)).setAudio(AudioPath.SFX_BASKET);
  }
}
