import { explainItem } from '#board/items/explainItem';
import { loadItemPicture } from '#common/rewards/itemPicture';
import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { ChildView } from '#framework/views/ChildView';
import { setLabelText } from '#framework/views/setLabelText';
import { cancelPictureLoad, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import type { TaskReward } from '../orders/BaseTask';
import { TaskRewardType } from '../TaskInterface';

/** One reward of an order: picture and amount. A tap on an item explains it. */
export class TaskRewardIcon extends ChildView {
  rewardData: TaskReward | undefined;

  override onInit(): void {
    this.addClickEventListener(this.boundNode.child('tap'), this.explain);
  }

  get icon(): Node | undefined {
    return this.boundNode.child('content');
  }

  /**
   * `iconSize` is the width and height of the picture. `frame` is undefined if the atlas of the orders has no picture
   * for the reward.
   */
  updateView(reward: TaskReward, frame: SpriteFrame | undefined, iconSize: number): void {
    if (this.icon) this.icon.size = { width: iconSize, height: iconSize };
    if (reward === this.rewardData) return;
    this.rewardData = reward;
    const tap = this.boundNode.child('tap');
    if (tap) tap.active = this.itemId !== undefined;
    setLabelText(this.boundNode.child('count'), reward.count);
    const sprite = this.icon?.getComponent(Sprite);
    if (!sprite) return;
    cancelPictureLoad(sprite);
    sprite.spriteFrame = frame;
    const { goodId } = reward;
    if (goodId) void showPictureWhenLoaded(sprite, async () => loadItemPicture.ask(goodId));
  }

  /** Id of the item to explain. undefined if the reward is no item. */
  private get itemId(): string | undefined {
    const { type, goodId } = this.rewardData ?? {};
    return type === TaskRewardType.RewardGood && goodId ? goodId : undefined;
  }

  private explain(): void {
    if (this.itemId) explainItem(this.itemId);
  }
}
