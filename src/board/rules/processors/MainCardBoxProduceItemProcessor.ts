import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BornActionResult } from '../../items/ItemDefine';
import type { ProduceItem } from '../../items/ProduceItem';
import { BoardController } from '../../registry/BoardController';
import { BornResult } from '../BornResult';
import { DisappearProduceItemProcessor } from './DisappearProduceItemProcessor';

export const cards = () => Entry.getController('CardController');

export const createLevelFailure = (): BornResult =>
  BornResult.failure(BornActionResult.CardLevelNotEnough).setDescription('Level not enough to get card.');

/**
 * The rules of a card box for the permanent albums. The box gives no item, so it can also be opened on a full board.
 */
@registerClass('MainCardBoxProduceItemProcessor')
export class MainCardBoxProduceItemProcessor extends DisappearProduceItemProcessor {
  override beforeBorn(box: ProduceItem): BornResult | undefined {
    if (!cards()?.levelOk) return createLevelFailure();
    return BoardController.isBoardFull ? this.onBorn(box, undefined) : undefined;
  }

  protected override handleItemCreation(): undefined {
    return undefined;
  }
}
