import { RewardType } from '#common/rewards/FunctionsUtils';
import { registerClass } from '#framework/classes/registry';
import { BornActionResult } from '../../items/ItemDefine';
import { MatchCardBoxProduceItem } from '../../items/MatchCardBoxProduceItem';
import type { ProduceItem } from '../../items/ProduceItem';
import { BoardController } from '../../registry/BoardController';
import { BornResult } from '../BornResult';
import { DisappearProduceItemProcessor } from './DisappearProduceItemProcessor';
import { cards, createLevelFailure } from './MainCardBoxProduceItemProcessor';

/** The rules of a card box for the album of the current season. The box can't be opened between two seasons. */
@registerClass('MatchCardBoxProduceItemProcessor')
export class MatchCardBoxProduceItemProcessor extends DisappearProduceItemProcessor {
  override beforeBorn(box: ProduceItem): BornResult | undefined {
    if (!cards()?.levelOk) return createLevelFailure();
    if (!cards()?.cardActivityValid) return createSeasonFailure(box.itemId);
    if (!(box instanceof MatchCardBoxProduceItem) || !box.boxId) {
      return BornResult.failure(BornActionResult.ConfigNotFound).setDescription('Match card box config not found.');
    }
    return BoardController.isBoardFull ? this.onBorn(box, undefined) : undefined;
  }

  protected override handleItemCreation(): undefined {
    return undefined;
  }
}

/**
 * Returns the failure for a card box that is opened between two seasons. For small boxes, the player sees a different
 * message.
 */
function createSeasonFailure(itemId = ''): BornResult {
  const box = cards()?.cardBoxConfigFrom(itemId)?.id ?? '';
  const isSmall = cards()?.cardRewardTypeFromCardBox(box) === RewardType.LOW_LEVEL_MATCH_CARD;
  return BornResult.failure(
    isSmall ? BornActionResult.SeasonNotBegun : BornActionResult.ActivityOffline,
  ).setDescription('Card match activity offline.');
}
