import { amountText } from '#common/rewards/amountText';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from './RewardManager';

/** One reward with its picture and amount, such as in a pack. */
@registerClass('GiftBoxGoods')
export class GiftBoxGoods extends ChildView<'remote/-views/giftpack/parts/gift_box_goods'> {
  /** The `itemId` of the reward, or its type if it has none. */
  goodsId = '';
  value = 0;

  upUI(reward: RewardItem): void {
    const { type, itemId, amount } = reward;
    this.goodsId = itemId || String(type);
    this.value = amount;
    this.setText('num_label', amountText(reward));
    RewardManager.showReward(this.getRewardIcon(), reward);
  }

  getRewardIcon(): Sprite | undefined {
    return this.getComponentWithName('goods', Sprite);
  }

  setTouchEvent(touched: () => void): void {
    this.addClickEventListener(this.node, touched);
  }

  showRedDotNode(): void {
    this.setNodeActive('redDotNode', true);
  }

  /** Rotates a light behind the reward. */
  startLight(): void {
    const glow = this.getNodeWithName('glow');
    if (!glow || glow.active) return;
    glow.active = true;
    tween(glow).by(5, { angle: -180 }).repeatForever().start();
  }

  stopLight(): void {
    const glow = this.getNodeWithName('glow');
    if (glow) engine.tweens.stopAllByTarget(glow);
    this.setNodeActive('glow', false);
  }
}
