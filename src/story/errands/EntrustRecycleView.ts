/*
 * Exchanges the items of certain lines for a reward. onOpen works out the rewards and draws what
 * goes in and what comes out, and a tap on the button carries out the exchange with that same
 * reward list. The offer in data also serves as a lock: it is set on opening and cleared on
 * closing, and recycle does nothing without it.
 */
import { ItemHelper } from '#board/items/ItemHelper';
import { BoardViewController } from '#board/screen/BoardViewController';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { GetType } from '#data/enums/GetType';
import { Sprite } from '#engine/components/Sprite';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { RecycleOffer } from './EntrustRecycleViewController';
import { picturesIn } from './pictures';

const PICTURE_SIZE = 96;

@registerClass('EntrustRecycleView')
export class EntrustRecycleView extends BaseView<'remote/-entrust/recycle/entrust_recycle_view'> {
  private data: RecycleOffer | undefined;
  private rewards: readonly RewardItem[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('recycle_btn', () => this.recycle());
  }

  override onOpen(data: RecycleOffer): void {
    this.data = data;
    this.rewards = FunctionsUtils.convertConfigPropsToPbDatas(data.entrust.recyclePropId);
    const ids = Entry.getController('EntrustController')?.getRecycleItemIds(data.entrust.recycleLines) ?? [];
    picturesIn(this.getNodeWithName('recycle'), ids.length, PICTURE_SIZE).forEach((sprite, i) => {
      this.showItem(sprite, ids[i] ?? '');
    });
    this.showRewards();
  }

  override onClose(): void {
    const { data } = this;
    // Cleared before the callback, so that an offer opened from inside the callback is kept.
    this.data = undefined;
    // True means that the window had opened, not that the player agreed to the exchange.
    data?.closeFunc?.(true);
  }

  private recycle(): void {
    const { data, rewards } = this;
    // A second tap after closing ends here, so the rewards are not paid twice.
    if (!data) return;
    // Runs first, so an error thrown while removing the items stops the exchange before anything
    // is paid.
    BoardViewController.recycleItemLines(data.entrust.recycleLines);
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.EntrustRecycle);
    void showRewards(rewards);
    Entry.getController('EntrustController')?.trackRecycleAccept();
    this.viewController?.hideView();
  }

  private showItem(sprite: Sprite, id: string): void {
    clearPicture(sprite);
    void showPictureWhenLoaded(sprite, () => ItemHelper.loadItemSprite(id));
  }

  private showRewards(): void {
    const container = this.getNodeWithName('reward');
    const template = this.getPrefabWithName('recycle_reward_item');
    while (container && template && container.children.length < this.rewards.length)
      container.addChild(instantiate(template));
    container?.children.forEach((node, i) => {
      const reward = this.rewards[i];
      node.active = reward !== undefined;
      // Also called for surplus cells, where reward is undefined.
      RewardManager.showReward(node.find('item')?.getComponent(Sprite), reward);
      // An amount of 1 is still written out, as ×1. Cells without a reward get an empty text.
      setLabelText(node.find('count'), reward && reward.amount >= 1 ? `×${reward.amount}` : '');
    });
  }
}
