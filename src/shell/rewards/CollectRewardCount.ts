/*
 * Writes the amount of a reward to a label, or hides the label's node if there is no reward.
 */
import { Label } from '#engine/components/Label';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';

/** The amount of a reward for a complete card group. */
@registerClass('CollectRewardCount')
export class CollectRewardCount extends ChildView {
  setData(reward: RewardItem | undefined): void {
    this.setNodeActive('count', reward !== undefined);
    const label = this.getComponentWithName('count', Label);
    // An amount of 1 is shown too. Without a reward, the hidden label keeps its old text.
    if (label && reward) label.text = String(reward.amount);
  }
}
