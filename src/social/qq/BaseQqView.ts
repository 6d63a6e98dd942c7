import { Button } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { BaseView } from '#framework/views/BaseView';
import { RewardManager } from '#shell/rewards/RewardManager';
import { enableButton } from '../enableButton';
import type { BaseQqViewController } from './BaseQqViewController';

/** What can be done, what it brings, and one button; grey when it was done. */
export abstract class BaseQqView extends BaseView<'remote/-qqPopUp/qqCollection/qq_collection_view'> {
  override onInit(): void {
    const { rewards } = this.offer;
    for (const [i, slot] of (['0', '1'] as const).entries()) {
      const reward = rewards[i];
      this.setNodeActive(`reward_${slot}`, reward !== undefined);
      RewardManager.showReward(this.getComponentWithName(`icon_${slot}`, Sprite), reward);
      this.setText(`value_${slot}`, reward ? `x${reward.amount}` : '');
    }
    this.addClickEventListenerByName('btn_01', () => void this.offer.act());
  }

  override onOpen(): void {
    const { isDone } = this.offer;
    enableButton(this.getComponentWithName('btn_01', Button), 'green', !isDone);
    const picture = this.getComponentWithName('btn_desk', Sprite);
    if (picture) picture.grey = isDone;
  }

  private get offer(): BaseQqViewController {
    return this.viewController as BaseQqViewController;
  }
}
