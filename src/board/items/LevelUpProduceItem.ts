import { registerClass } from '#framework/registry';
import { LevelUpProduceOperator } from '../producers/LevelUpProduceOperator';
import type { Operator } from '../producers/Operator';
import { ProduceItem } from './ProduceItem';

/** Grows into its next form when it is tapped. */
@registerClass('LevelUpProduceItem')
export class LevelUpProduceItem extends ProduceItem {
  protected override createOperator(): Operator {
    return new LevelUpProduceOperator(this);
  }
}
