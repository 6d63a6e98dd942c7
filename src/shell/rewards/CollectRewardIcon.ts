/*
 * Hands a reward to `RewardManager` to show its picture, and hides the icon node if there is no
 * reward.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from './RewardManager';

/** The picture of a reward for a complete card group. */
@registerClass('CollectRewardIcon')
export class CollectRewardIcon extends ChildView {
  setData(reward: RewardItem | undefined): void {
    this.setNodeActive('icon', reward !== undefined);
    // Also runs without a reward, so `showReward` has to accept undefined.
    RewardManager.showReward(this.getComponentWithName('icon', Sprite), reward);
  }
}
