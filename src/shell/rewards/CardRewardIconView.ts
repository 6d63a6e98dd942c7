import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from './RewardManager';

/** The picture of a reward in the details of a card group. */
@registerClass('CardRewardIconView')
export class CardRewardIconView extends ChildView {
  updateView(reward: RewardItem | undefined): void {
    RewardManager.showReward(this.getComponentWithName('icon', Sprite), reward);
  }
}
