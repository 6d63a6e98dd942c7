/*
 * Shows a mail reward with its amount and a picture fitted to a size for its type. The picture is
 * loaded first and measured afterwards, because the scale depends on the size of the loaded frame.
 * The grey state is switched separately, on the same sprite.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { RewardManager } from './RewardManager';
import { frameOfReward } from './rewardFrames';

/** Length of the picture's longer side, by reward type. */
const PICTURE_SIDES: Readonly<Record<number, number>> = {
  [Kind.REWARD_TYPE_AVATAR_BOX]: 115,
  [Kind.REWARD_TYPE_BUSINESS_CARD]: 150,
  [Kind.REWARD_TYPE_MERGE_ITEM]: 100,
};
const DEFAULT_SIDE = 70;

/** One reward of a mail. */
@registerClass('PropView')
export class PropView extends ChildView {
  async updateWithPbData(reward: RewardItem): Promise<void> {
    this.setText('count_label', `x${reward.amount}`);
    this.setNodeActive('count_label', reward.amount > 0);
    const { icon } = this;
    // If no picture was shown, the icon keeps its previous size.
    if (!icon || !(await showPictureWhenLoaded(icon, () => pictureOf(reward)))) return;
    const { width = 1, height = 1 } = icon.spriteFrame ?? {};
    // Fits the longer side and keeps the proportions: a 200 × 100 frame of a merge item gets the
    // scale 100 / 200 = 0.5 and becomes 100 × 50.
    const scale = (PICTURE_SIDES[reward.type] ?? DEFAULT_SIDE) / Math.max(width, height);
    icon.node.size = { width: width * scale, height: height * scale };
  }

  /** Shows the reward as claimed. */
  showGreyView(): void {
    if (this.icon) this.icon.grey = true;
  }

  showNormalView(): void {
    if (this.icon) this.icon.grey = false;
  }

  private get icon(): Sprite | undefined {
    return this.getComponentWithName('icon', Sprite);
  }
}

/**
 * The mail frame has priority; the general picture of the reward is requested only if that frame
 * is missing.
 */
const pictureOf = async ({ type, itemId }: RewardItem): Promise<SpriteFrame | undefined> =>
  (await RewardManager.frame(frameOfReward('mail', type, itemId))) ?? RewardManager.getRewardSpriteFrame(type, itemId);
