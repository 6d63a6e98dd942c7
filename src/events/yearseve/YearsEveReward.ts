import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';

/** What signs bring, as a small picture. */
@registerClass('YearsEveReward')
export class YearsEveReward extends ChildView {
  upData(reward: RewardItem): void {
    RewardManager.showReward(this.getComponentWithName('icon', Sprite), reward);
    this.setText('value', reward.amount > 0 ? reward.amount : '');
  }
}
