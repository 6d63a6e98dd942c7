/*
 * Fills the row `level_reward` with one node per reward and switches the tip on and off. `show`
 * prepares only the contents, while the click listeners from the constructor control the
 * visibility.
 */
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { instantiate } from '#engine/prefab/instantiate';
import type { BaseView } from '#framework/views/BaseView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';

/** The chest with the reward of the map. A tap shows the reward, and the next tap hides it. */
export class RewardTip {
  constructor(private readonly page: BaseView) {
    page.addClickEventListenerByName('treasure_box', () => this.open(true));
    page.addClickEventListenerByName('dis_mask', () => this.open(false));
  }

  show(rewards: readonly RewardItem[]): void {
    const row = this.page.getNodeWithName('level_reward');
    const template = this.page.getPrefabWithName('rewards');
    // The old rewards are removed first, so that repeated calls do not add up. Without a template
    // the row stays empty.
    row?.destroyAllChildren();
    if (!row || !template) return;
    for (const reward of rewards) {
      const node = instantiate(template);
      row.addChild(node);
      RewardManager.showReward(node.child('icon')?.getComponent(Sprite), reward);
      const amount = node.child('value');
      const label = amount?.getComponent(Label);
      if (amount) amount.active = reward.amount > 1;
      if (label) label.text = String(reward.amount);
    }
  }

  private open(isOpen: boolean): void {
    // The mask is switched together with the tip, so it takes the closing tap only while the tip
    // is open.
    for (const name of ['di_tips', 'dis_mask']) this.page.setNodeActive(name, isOpen);
  }
}
