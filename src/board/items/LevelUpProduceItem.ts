import { registerClass } from '#framework/classes/registry';
import { LevelUpProduceOperator } from '../producers/LevelUpProduceOperator';
import type { Operator } from '../producers/Operator';
import { ProduceItem } from './ProduceItem';

/** A producer that grows: a tap can turn it into another item. */
@registerClass('LevelUpProduceItem')
export class LevelUpProduceItem extends ProduceItem {
  protected override createOperator(): Operator {
    return new LevelUpProduceOperator(this);
  }
}
