/*
 * Draws the cell of a single day and passes taps on it to the window. The gifts are added in
 * `onInit`, while `upUI` can run many times and derives the look of the day from the saved
 * progress that the controller reads. A tap goes to `ReturningView.take`, which ignores it unless
 * `isNext` accepts the index, so this class keeps no claim state of its own.
 */
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { ChildView } from '#framework/views/ChildView';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { ReturningView } from './ReturningView';
import type { ReturningViewController } from './ReturningViewController';

/** One day of the welcome gifts. */
export class SignInItem extends ChildView {
  constructor(
    private readonly page: ReturningView,
    private readonly rules: ReturningViewController,
    private readonly index: number,
    node: Node,
  ) {
    super(page);
    this.bindNode(node);
  }

  override onInit(): void {
    this.addClickEventListenerByName('button', () => this.page.take(this.index));
    this.showGifts();
  }

  upUI(): void {
    const claimedDays = this.rules.returningData?.signinDays ?? 0;
    const isNext = this.rules.isNext(this.index);
    // `signinDays` counts the claimed gifts, so it is also the index of the next one. After
    // today's claim no day is next, and the last claimed one stands for today: with `signinDays`
    // at 3, index 2 stays selected until the date changes.
    const isToday = isNext || (this.rules.getSigninedToday() && this.index === claimedDays - 1);
    this.setNodeActive('signined_mask', claimedDays > this.index);
    for (const name of ['today', 'bg_selected']) this.setNodeActive(name, isToday);
    for (const name of ['day_label', 'bg']) this.setNodeActive(name, !isToday);
    this.setNodeActive('ani_bg', isNext);
    this.pulse(isNext);
  }

  private pulse(isOn: boolean): void {
    const node = this.getNodeWithName('animation');
    if (!node) return;
    // Each refresh comes through here again. Without the stop, endless tweens would pile up on the
    // node; without the reset, a pulse stopped halfway would leave it larger than 1.
    engine.tweens.stopAllByTarget(node);
    node.scale = 1;
    if (isOn) tween(node).to(0.7, { scale: 1.1 }).to(0.7, { scale: 1 }).repeatForever().start();
  }

  private showGifts(): void {
    const row = this.getNodeWithName('reward_layout');
    const template = this.page.getPrefabWithName('reward_item');
    if (!row || !template) return;
    for (const reward of this.rules.getRewardByIndex(this.index)) {
      const gift = instantiate(template);
      row.addChild(gift);
      RewardManager.showReward(gift.find('icon')?.getComponent(Sprite), reward);
      const label = gift.find('label')?.getComponent(Label);
      if (!label) continue;
      label.text = `×${reward.amount}`;
      // An amount of 1 hides the label, while 5 shows "×5".
      label.node.active = reward.amount > 1;
    }
  }
}
