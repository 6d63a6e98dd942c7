import { Sprite } from '#engine/components/Sprite';
import type { BaseView } from '#framework/views/BaseView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from './RewardManager';

/** Shows rewards on the nodes "reward_0", "reward_1" and so on. Nodes without a reward are hidden. */
export function showContents(
  view: BaseView,
  rewards: readonly RewardItem[],
  formatText = ({ amount }: RewardItem): string => `x${amount}`,
): void {
  for (let i = 0; view.getNodeWithName(`reward_${i}`); i++) {
    const reward = rewards[i];
    view.setNodeActive(`reward_${i}`, reward !== undefined);
    RewardManager.showReward(view.getComponentWithName(`icon_${i}`, Sprite), reward);
    view.setText(`value_${i}`, reward ? formatText(reward) : '');
  }
}
