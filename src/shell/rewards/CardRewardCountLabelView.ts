import { Label } from '#engine/components/Label';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';

/** The amount of a reward in the details of a card group. */
@registerClass('CardRewardCountLabelView')
export class CardRewardCountLabelView extends ChildView {
  updateView(reward: RewardItem | undefined): void {
    const label = this.getComponentWithName('count', Label);
    if (label) label.text = String(reward?.amount ?? 0);
  }
}
