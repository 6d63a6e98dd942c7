/*
 * Pairs the energy cost with the stock rule of `LevelUpProduceItemConsumer`. `recoverFlag` goes
 * only to the stock, where it decides whether `recover` may start a refill.
 */
import type { ProduceItem } from '../items/ProduceItem';
import { BaseOperator } from './BaseOperator';
import { EnergyConsumer } from './EnergyConsumer';
import { LevelUpProduceItemConsumer } from './LevelUpProduceItemConsumer';
import type { RecoverFlag } from './ProduceItemConsumer';

export class LevelUpProduceOperator extends BaseOperator {
  constructor(item: ProduceItem, recoverFlag: RecoverFlag = true) {
    super([new EnergyConsumer(item), new LevelUpProduceItemConsumer(item, recoverFlag)]);
  }
}
