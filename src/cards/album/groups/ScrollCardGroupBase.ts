import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Label } from '#engine/components/Label';
import { tween } from '#engine/Tween';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { EnRewardType } from '#schema/pb';
import { AnimFrameTime } from '../../CardDefine';
import type { CardGroupData } from '../../records/CardGroupData';
import { LayerView, stopMoving } from '../list/LayerView';

/** Base class for the parts of a group in an album. */
export abstract class ScrollCardGroupBase<Template extends keyof PrefabNodes = never> extends LayerView<
  CardGroupData,
  Template
> {
  /** True for groups of past seasons. Their rewards can't be claimed. */
  isHistory = false;

  get cardGroupData(): CardGroupData | undefined {
    return this.item;
  }

  /** Fades this part of the group out and in again. Calls `swap` in the middle, while the part is invisible. */
  async playCardScaleAnimation(swap: () => void): Promise<void> {
    const { boundNode: node, opacity } = this;
    stopMoving(node);
    node.scale = 1;
    opacity.opacity = 255;
    tween(opacity)
      .to(0.2, { opacity: 0 }, { easing: 'sineIn' })
      .delay(AnimFrameTime)
      .to(0.2, { opacity: 255 }, { easing: 'sineOut' })
      .start();
    await tween(node)
      .to(0.2, { scale: 0.95 }, { easing: 'sineIn' })
      .to(AnimFrameTime, { scale: 0.75 })
      .call(swap)
      .to(0.2, { scale: 1.03 }, { easing: 'sineOut' })
      .to(5 * AnimFrameTime, { scale: 1 }, { easing: 'sineInOut' })
      .start()
      .finished();
  }

  override onClear(): void {
    stopMoving(this.boundNode);
    this.boundNode.scale = 1;
    this.opacity.opacity = 255;
  }

  override onDestroy(): void {
    stopMoving(this.node);
  }
}

/** Base class for parts of a group that show a text. The label is hidden if `textOf` returns undefined. */
export abstract class GroupText<Template extends keyof PrefabNodes = never> extends ScrollCardGroupBase<Template> {
  protected abstract textOf(group: CardGroupData): string | number | undefined;

  override updateView(): void {
    const label = this.boundNode.getComponentInChildren(Label);
    if (!label || !this.item) return;
    const text = this.textOf(this.item);
    label.node.active = text !== undefined;
    if (text !== undefined) label.text = String(text);
  }
}

export const isIncomplete = (group: CardGroupData): boolean => group.isUnlocked() && !group.canReward();

/** Returns the energy that the player gets for completing the group. */
export const energyOf = (group: CardGroupData | undefined): number =>
  FunctionsUtils.convertConfigPropsToPbDatas(group?.rewardPropId ?? '')
    .filter(({ type }) => type === EnRewardType.REWARD_TYPE_POWER)
    .reduce((sum, { amount }) => sum + amount, 0);
