/*
 * Combines two costs that grow together: if `getEnergyCostFor` returns 2, an `energyUse` of 1
 * takes 2 energy and, unless free, 2 units.
 */
import type { ProduceItem } from '../items/ProduceItem';
import { BaseOperator } from './BaseOperator';
import { EnergyConsumer } from './EnergyConsumer';
import { ProduceItemConsumer, type RecoverFlag } from './ProduceItemConsumer';

/** Takes energy first, then stock. */
export class RecoverProduceOperator extends BaseOperator {
  constructor(item: ProduceItem, recoverFlag: RecoverFlag = true) {
    super([new EnergyConsumer(item), new ProduceItemConsumer(item, recoverFlag)]);
  }
}
