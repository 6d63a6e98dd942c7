/*
 * Fills one cell of the pack row in one of two ways, a reward icon with its amount or the nodes
 * for the drama, and the code that builds the row decides which.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { EnRewardType } from '#schema/pb';
import { RewardManager, RewardStyle } from '#shell/rewards/RewardManager';

/** One part of the drama pack: a reward, or the drama itself. */
@registerClass('ShortVideoItem')
export class ShortVideoItem extends ChildView<'remote/shortvideo/prefab/short_video_item'> {
  setData(itemId: string, amount: number, type: EnRewardType): void {
    // An amount of 5 is shown as `x5`, while 1 or less leaves the text empty and the icon stands
    // alone.
    this.setText('amount', amount > 1 ? `x${amount}` : '');
    const sprite = this.getComponentWithName('icon', Sprite);
    if (sprite) void RewardManager.loadRewardSprite(type, itemId, sprite, RewardStyle.Box, amount);
  }

  showVideo(): void {
    for (const name of ['amount', 'icon'] as const) this.setNodeActive(name, false);
    for (const name of ['video', 'video_label'] as const) this.setNodeActive(name, true);
  }
}
