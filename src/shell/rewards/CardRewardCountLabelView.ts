import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';

/** The amount of a reward in the details of a card group. */
@registerClass('CardRewardCountLabelView')
export class CardRewardCountLabelView extends ChildView {
  updateView(reward: RewardItem | undefined): void {
    this.setText('count', reward?.amount ?? 0);
  }
}
