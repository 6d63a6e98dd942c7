import { RewardType } from '#common/rewards/FunctionsUtils';
import type { Prefab } from '#engine/assets/assets';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { EnRewardType, type RewardItem } from '#schema/pb';
import { type RewardWidget, registerRewardWidget } from '#shell/rewards/rewardWidgets';
import { CardHelper } from '../CardHelper';
import { loadAlbumPrefab, moveIntoAlbum } from './moveIntoAlbum';
import { SingleCardView } from './SingleCardView';

/**
 * The common reward window shows cards at half size, because other rewards can be beside them. Other reward windows,
 * such as that of a card box, show them at full size.
 */
const [SCALE_BESIDE_OTHERS, SCALE_ALONE] = [0.5, 1];

/** Shows a card in the reward window. */
@registerClass('CardReward')
export class CardReward extends SingleCardView implements RewardWidget {
  static async loadPrefab(): Promise<Prefab | undefined> {
    void loadAlbumPrefab();
    return CardHelper.loadSingleCardPrefab();
  }

  showReward({ itemId }: RewardItem): void {
    this.setData(Entry.getController('CardController')?.getCardData(itemId));
    this.boundNode.scale = this.isAlone ? SCALE_ALONE : SCALE_BESIDE_OTHERS;
    void this.updateCardIconBySelf();
  }

  onShowAnimOver(): void {
    if (this.isAlone) this.showGetStarAnim();
  }

  leave(): void {
    const { card, boundNode: node } = this;
    if (card) void moveIntoAlbum(card, node.worldPosition, node.worldTransform.a);
  }

  private get isAlone(): boolean {
    return Entry.getController('RewardViewController')?.rewardType !== RewardType.COMMON;
  }
}

registerRewardWidget(EnRewardType.REWARD_TYPE_CARD, CardReward);
