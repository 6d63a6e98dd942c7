/*
 * Shows the picture of a reward on a sprite, with an optional amount. `upImage` stores the reward
 * and the scale settings, then `loadRewardSprite` reads them, picks a loader for the reward type
 * and waits for the picture. Scales are applied through the scheduler instead of directly, and
 * decorations get theirs only after their picture has been shown.
 */
import { Component } from '#engine/Component';
import { Label } from '#engine/components/Label';
import type { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import { Entry } from '#framework/Entry';
import {
  cancelPictureLoad,
  clearPicture,
  type LoadPicture,
  showPictureWhenLoaded,
} from '#framework/views/showPictureWhenLoaded';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { DECORATIONS, RewardManager } from './RewardManager';
import { frameOfReward } from './rewardFrames';

const DECORATION_SCALE = 1.7;

/** Picture of a reward. It can also show the amount. */
@component('RewardImage', { single: true })
export class RewardImage extends Component {
  @stored image: Sprite | undefined = undefined;
  _showReward: RewardItem | undefined;
  mValue = 0;
  private isBig = false;
  private bigScale = 1;

  /**
   * Only stores the reward. The picture changes when `loadRewardSprite` is called afterwards.
   */
  set showReward(reward: RewardItem | undefined) {
    this._showReward = reward;
  }

  /**
   * Shows the picture of a reward. `isBig` selects the original picture of a decoration instead of the one for rewards.
   */
  upImage(reward: RewardItem, isBig = false, bigScale = 1): void {
    this.isBig = isBig;
    this.bigScale = bigScale;
    this.mValue = reward.amount;
    this._showReward = reward;
    void this.loadRewardSprite();
  }

  /**
   * Shows the regular picture with its amount. For a decoration, `scale` lasts only until the
   * picture is shown, because `upImage` is called without `isBig` and the scale then becomes 1.7.
   */
  upOrgImage(reward: RewardItem, scale = 1, showAmount = true): void {
    this.scaleSoon(scale);
    this.upImage(reward);
    const label = this.node.getComponentInChildren(Label);
    if (!label) return;
    const shown = showAmount && reward.amount > 1;
    // A label directly below this node is switched itself. A deeper one is switched through its
    // parent, so that everything around the amount, such as a background, disappears with it.
    const holder = label.node === this.node || label.node.parent === this.node ? label.node : label.node.parent;
    if (shown) label.text = String(reward.amount);
    if (holder) holder.active = shown;
  }

  resetImage(): void {
    if (this.image) clearPicture(this.image);
  }

  /**
   * Compares type and item, but not the amount. Gives false if no reward is set or the node is no
   * longer valid.
   */
  isSameReward(type: Kind, itemId: string): boolean {
    return this.node.isValid && this._showReward?.type === type && this._showReward.itemId === itemId;
  }

  /** Loads the picture. If there is none for this reward type, the sprite keeps its old picture. */
  async loadRewardSprite(): Promise<void> {
    const { image, _showReward: reward } = this;
    const load = reward && this.loaderOf(reward);
    if (!image) return;
    if (!load) {
      // An earlier reward may still be loading; its picture must not appear after the reward has
      // changed.
      cancelPictureLoad(image);
      return;
    }
    const shown = await showPictureWhenLoaded(image, load);
    if (shown && DECORATIONS.includes(reward.type)) this.scaleSoon(this.isBig ? this.bigScale : DECORATION_SCALE);
  }

  /**
   * Returns a function, so nothing is loaded until `showPictureWhenLoaded` calls it. Undefined
   * means that there is no picture for the reward, or that `DecorateController` is not available.
   */
  private loaderOf({ type, itemId, amount }: RewardItem): LoadPicture | undefined {
    if (type === Kind.REWARD_TYPE_MERGE_ITEM) return () => RewardManager.loadBoardItemSpriteFrame(itemId);
    if (type === Kind.REWARD_TYPE_ZODIAC) return () => RewardManager.loadZodiacSprite(itemId);
    if (DECORATIONS.includes(type)) {
      const decorations = Entry.getStatic('DecorateController');
      if (!decorations) return undefined;
      if (!this.isBig) return () => decorations.loadDecorateSpriteWithRewardType(type, itemId);
      return () => decorations.loadDecorateSprite(decorations.getDecorateTypeFromRewardType(type), itemId);
    }
    const frame = frameOfReward('image', type, itemId, amount);
    return frame ? () => RewardManager.frame(frame) : undefined;
  }

  private scaleSoon(scale: number): void {
    engine.scheduler.once(0, () => {
      // The sprite can be destroyed between the request and the scheduled call.
      if (this.image?.isValid) this.image.node.scale = scale;
    });
  }
}
