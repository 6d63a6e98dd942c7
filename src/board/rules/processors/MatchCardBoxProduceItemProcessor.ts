import { CardBoxModel } from '#config/generated/models';
import { registerClass } from '#framework/registry';
import { BornActionResult } from '../../items/ItemDefine';
import { MatchCardBoxProduceItem } from '../../items/MatchCardBoxProduceItem';
import type { ProduceItem } from '../../items/ProduceItem';
import { BoardController } from '../../registry/BoardController';
import { BornResult } from '../BornResult';
import { DisappearProduceItemProcessor } from './DisappearProduceItemProcessor';
import { cards, levelTooLow } from './MainCardBoxProduceItemProcessor';

/** Cards of a season can be drawn only while it runs. */
const MATCH = 2;

@registerClass('MatchCardBoxProduceItemProcessor')
export class MatchCardBoxProduceItemProcessor extends DisappearProduceItemProcessor {
  override beforeBorn(box: ProduceItem): BornResult | undefined {
    const row = box instanceof MatchCardBoxProduceItem ? CardBoxModel.getModelById(box.boxId) : undefined;
    if (!row) {
      return BornResult.failure(BornActionResult.ConfigNotFound).setDescription('Match card box config not found.');
    }
    if (!cards()?.levelOk) return levelTooLow();
    if (row.boxType === MATCH && !cards()?.cardActivityValid) {
      return BornResult.failure(BornActionResult.ActivityOffline).setDescription('Card match activity offline.');
    }
    return BoardController.isBoardFull ? this.onBorn(box, undefined) : undefined;
  }

  protected override handleItemCreation(): undefined {
    return undefined;
  }
}
