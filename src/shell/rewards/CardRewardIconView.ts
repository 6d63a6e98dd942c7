import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { showNothing } from './latePicture';
import { RewardManager, RewardStyle } from './RewardManager';

/** The picture of a reward in the details of a card group. */
@registerClass('CardRewardIconView')
export class CardRewardIconView extends ChildView {
  updateView(reward: RewardItem | undefined): void {
    const icon = this.getComponentWithName('icon', Sprite);
    if (!icon) return;
    if (reward) void RewardManager.loadRewardSprite(reward.type, reward.itemId, icon, RewardStyle.Box);
    else showNothing(icon);
  }
}
