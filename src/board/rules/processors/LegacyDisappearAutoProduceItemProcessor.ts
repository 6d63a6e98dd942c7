/*
 * Runs the inherited birth, which can leave a replacement item behind, and then lets the operator
 * recover.
 */
import { registerClass } from '#framework/classes/registry';
import type { ProduceItem } from '../../items/ProduceItem';
import type { ProduceEntry } from '../../items/producerStock';
import type { ProduceContext } from '../../producers/Operator';
import type { BornResult } from '../BornResult';
import { LegacyDisappearProduceItemProcessor } from './LegacyDisappearProduceItemProcessor';

@registerClass('LegacyDisappearAutoProduceItemProcessor')
export class LegacyDisappearAutoProduceItemProcessor extends LegacyDisappearProduceItemProcessor {
  override onBorn(producer: ProduceItem, entry: ProduceEntry | undefined, context?: ProduceContext): BornResult {
    const result = super.onBorn(producer, entry, context);
    // Must follow the inherited call: that call executes the operator and decides whether the
    // producer disappears, so the recovery can't change this result.
    producer.operator.recover();
    return result;
  }
}
