/*
 * Fills a cell with the picture and amount of one reward item.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';

/** A small picture of a reward with its amount. */
@registerClass('YearsEveReward')
export class YearsEveReward extends ChildView {
  upData(reward: RewardItem): void {
    RewardManager.showReward(this.getComponentWithName('icon', Sprite), reward);
    // Only an amount above 0 is passed on, so a 0 does not appear as a number.
    this.setText('value', reward.amount > 0 ? reward.amount : '');
  }
}
