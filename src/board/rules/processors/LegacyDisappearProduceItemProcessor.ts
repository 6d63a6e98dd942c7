/*
 * Extends the inherited production with a replacement for a producer that disappears. The new item
 * comes from `vanishMatrix` in the producer's row and is only handed on in the result, not placed
 * here.
 */
import { registerClass } from '#framework/classes/registry';
import { ItemInitialState } from '../../items/ItemDefine';
import { newItem } from '../../items/newItem';
import type { ProduceItem } from '../../items/ProduceItem';
import type { ProduceEntry } from '../../items/producerStock';
import type { ProduceContext } from '../../producers/Operator';
import type { BornResult } from '../BornResult';
import { DisappearProduceItemProcessor } from './DisappearProduceItemProcessor';

/** Like `DisappearProduceItemProcessor`, but another item replaces the producer. */
@registerClass('LegacyDisappearProduceItemProcessor')
export class LegacyDisappearProduceItemProcessor extends DisappearProduceItemProcessor {
  override onBorn(producer: ProduceItem, entry: ProduceEntry | undefined, context?: ProduceContext): BornResult {
    const result = super.onBorn(producer, entry, context);
    // The flag decides, not success: a producer that was used up before the tap also gets its
    // replacement.
    if (!result.disappear) return result;
    return result.setLegacyItem(newItem(producer.itemConfig?.vanishMatrix, ItemInitialState.Normal));
  }
}
