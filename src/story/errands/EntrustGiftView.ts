import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import type { EntrustData } from '#data/parts/EntrustData';
import type { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { i18nRichText } from '#framework/widgets/i18nRichText';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { bringFriend, popUp } from './friendFigure';
import { picturesIn } from './pictures';

const SIDE = 120;

@registerClass('EntrustGiftView')
export class EntrustGiftView extends BaseView<'remote/-entrust/gift/entrust_gift_view'> {
  private rewards: readonly RewardItem[] = [];
  private pictures: readonly Sprite[] = [];

  viewPrefabDirectory(): string {
    return 'remote/-entrust/gift/';
  }

  override onInit(): void {
    this.addClickEventListenerByName('big_btn', () => this.take());
  }

  override onOpen(entrust: EntrustData): void {
    const row = entrust.configModel;
    this.rewards = FunctionsUtils.convertConfigPropsToPbDatas(row?.gift ?? '');
    this.pictures = picturesIn(this.getNodeWithName('item_container'), this.rewards.length, SIDE);
    this.pictures.forEach((sprite, i) => {
      RewardManager.showReward(sprite, this.rewards[i]);
    });
    const words = this.getComponentWithName('content_label', i18nRichText);
    if (words) words.string = row?.giftDescribe ?? '';
    void this.present(row?.npc ?? '');
  }

  private async present(friend: string): Promise<void> {
    this.setNodeActive('big_btn', false);
    this.setNodeActive('npc_spine', false);
    if (friend) await bringFriend(this.getNodeWithName('npc_spine'), friend);
    if (!this.isValid()) return;
    this.setNodeActive('npc_spine', friend !== '');
    await popUp(this.getNodeWithName('bg'));
    this.setNodeActive('big_btn', true);
  }

  private take(): void {
    const { rewards } = this;
    this.rewards = [];
    if (rewards.length) FunctionsUtils.takePbRewards(rewards, GetType.Entrust);
    rewards.forEach((reward, i) => {
      const from = this.pictures[i]?.node.worldPosition;
      if (from) FunctionsUtils.playGetRewardAnimation(reward, from);
    });
    this.viewController?.hideView();
  }
}
