/*
 * Draws the cat on an order cell and plays its change into a reward. `updateView` puts the icon
 * into its resting state for a cat level and rebuilds the preview of possible rewards, and
 * `playShakingAnim` later replaces the cat by the given reward. That animation leaves the cat
 * shrunk and inactive, so `updateView` has to run before the same icon can show a cat again.
 */
import type { Prefab } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { CatIcon } from '#tasks/cells/fortunateCat';
import { loadOrderPart } from './loadOrderPart';
import { ZcmReward } from './ZcmReward';

/**
 * The cat on an order cell. A tap shows its possible rewards. When the order is completed, the cat changes into the
 * reward.
 */
@registerClass('FortunateCatTaskIcon')
export class FortunateCatTaskIcon extends ChildView implements CatIcon {
  static loadPrefab(): Promise<Prefab | undefined> {
    return loadOrderPart('task_fortunate_cat_icon');
  }

  override onInit(): void {
    this.addClickEventListenerByName('cat_btn', () => this.showTips());
  }

  get targetItemTrans(): Node | undefined {
    return this.getNodeWithName('targetItem');
  }

  updateView(level: number): void {
    const cat = this.getNodeWithName('cat_icon');
    cat?.getComponent(Sprite)?.setFrameByName(`zcm${level}`);
    if (cat) Object.assign(cat, { active: true, scale: 1, angle: 0 });
    this.setNodeActive('targetItem', false);
    this.setText('num', '');
    this.hideTips();
    const [place, template] = [this.getNodeWithName('rewards_root'), this.getPrefabWithName('zcm_reward')];
    if (!place || !template) return;
    // Without this, each update would add another preview to the same place. The loop runs over a
    // copy, because destroying a view may change the list of children.
    for (const old of [...this.childViews]) if (old instanceof ZcmReward) old.destroy();
    const preview = new ZcmReward(this);
    preview.bindNode(instantiate(template));
    preview.setData(level);
    preview.centerRewards();
    place.addChild(preview.boundNode);
  }

  showTips(): void {
    this.setNodeActive('tips', true);
  }

  hideTips(): void {
    this.setNodeActive('tips', false);
  }

  async playShakingAnim(reward: RewardItem): Promise<void> {
    const [cat, target] = [this.getNodeWithName('cat_icon'), this.getComponentWithName('targetItem', Sprite)];
    if (!cat || !target) return;
    RewardManager.showReward(target, reward);
    this.setText('num', `x${reward.amount}`);
    this.hideTips();
    // Two animations must not change the scale and angle of the same cat at once.
    engine.tweens.stopAllByTarget(cat);
    await tween(cat)
      .to(0.1, { scale: 1.3 }, { easing: 'cubicOut' })
      .to(0.1, { angle: -2 })
      .to(0.1, { angle: 2 }, { easing: 'backOut' })
      .to(0.1, { scale: 0 }, { easing: 'backIn' })
      .finished();
    // The four steps take 0.4 seconds, and the view may have been destroyed in the meantime.
    if (!this.isValid()) return;
    cat.active = false;
    this.setNodeActive('targetItem', true);
  }
}
