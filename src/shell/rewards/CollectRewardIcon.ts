import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager, RewardStyle } from './RewardManager';

/** The picture of the reward for a full card collection. */
@registerClass('CollectRewardIcon')
export class CollectRewardIcon extends ChildView {
  setData(reward: RewardItem | undefined): void {
    this.setNodeActive('icon', reward !== undefined);
    const icon = this.getComponentWithName('icon', Sprite);
    if (icon && reward) void RewardManager.loadRewardSprite(reward.type, reward.itemId, icon, RewardStyle.Box);
  }
}
