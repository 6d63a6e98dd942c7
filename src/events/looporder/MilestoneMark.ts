/*
 * Fills one marker node with the order count of a milestone and its first reward, and switches its
 * background once the milestone is reached. The node must be bound before either method is called.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Sprite } from '#engine/components/Sprite';
import { ChildView } from '#framework/views/ChildView';
import { RewardManager, RewardStyle } from '#shell/rewards/RewardManager';
import type { Milestone } from './LoopEvent';

/** A milestone with its reward on the progress bar of the result window. */
export class MilestoneMark extends ChildView<'remote/-activity/-workShop/settle/prefab/progress_node'> {
  setMilestone({ order, reward }: Milestone): void {
    const [first] = FunctionsUtils.convertConfigPropsToPbDatas(reward);
    const picture = this.getComponentWithName('icon_power', Sprite);
    this.setText('level', order);
    this.setText('power_reward', first?.amount ?? '');
    // A reward text that converts to no items leaves the amount empty and the icon as it was.
    if (!first || !picture) return;
    void RewardManager.loadRewardSprite(first.type, first.itemId, picture, RewardStyle.Box, first.amount);
  }

  showReached(isReached: boolean): void {
    this.getComponentWithName('bg', Sprite)?.setFrameByName(isReached ? 'level_bg_enough' : 'level_bg_normal');
  }
}
