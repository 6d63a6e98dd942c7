/*
 * Shows the state of a group and reacts to taps on it. `updateView` derives each node's visibility
 * from the group and `isHistory`, then puts the lock back in its place. `showUnLockAmination`
 * moves the same lock node, so it shares `lockPosition` and `resetLock` with `updateView`. An
 * `updateView` during the fall therefore ends the fall.
 */
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { CardHelper } from '../../CardHelper';
import { stopMoving } from '../list/LayerView';
import { isIncomplete, ScrollCardGroupBase } from './ScrollCardGroupBase';

/**
 * Used for both the turn and the path of the lock, so that they end together.
 */
const FALL_SECONDS = 0.733;

/** Background of a group, with its progress, reward button and lock. It also receives taps on the group. */
@registerClass('CardGroupContent')
export class CardGroupContent extends ScrollCardGroupBase<'remote/-card/cardmain/prefab/card_group_content'> {
  private lockPosition: Point = { x: 0, y: 0 };

  override onInit(): void {
    // Copies the position before any animation moves the lock, because each reset returns to it.
    this.lockPosition = { ...(this.getNodeWithName('lock')?.position ?? this.lockPosition) };
    this.addClickEventListenerByName('reward_btn', () => this.claim());
    this.addClickEventListenerByName('click_btn', () => this.open());
  }

  override updateView(): void {
    const { item: group } = this;
    if (!group) return;
    const canReward = group.canReward() && !this.isHistory;
    this.setNodeActive('card_light', canReward);
    this.setNodeActive('reward_btn', canReward);
    this.setNodeActive('lock', group.isLocked());
    // Marks complete groups of past seasons as done, because their rewards are granted when the season is settled.
    this.setNodeActive('done', group.isRewarded() || (this.isHistory && group.canReward()));
    this.setNodeActive('progress_bar', isIncomplete(group));
    this.setNodeActive('icon_tili', isIncomplete(group) && !this.isHistory);
    const bar = this.getComponentWithName('progress_bar', ProgressBar);
    // Six of nine cards give 6 / 9, about 0.67. `Math.max` makes an empty group 0 / 1 = 0 instead
    // of NaN.
    if (bar) bar.progress = group.validCardCount / Math.max(1, group.totalCardCount);
    this.resetLock();
  }

  /** Lets the lock of the group fall down. */
  async showUnLockAmination(): Promise<void> {
    const [lock, spine] = [this.getNodeWithName('lock'), this.getComponentWithName('unclok_sp', Skeleton)];
    // Without a lock node, the skeleton effect doesn't play either.
    if (!lock) return;
    if (spine) {
      spine.node.active = true;
      void spine.play('an');
    }
    const { x, y } = this.lockPosition;
    tween(lock).to(FALL_SECONDS, { angle: -100 }).start();
    // For a lock at (0, 0), the points are (0, 0), (140, 400) and (140, -1000): up to the side
    // first, then far down.
    await TweenUtils.bezierTo(
      lock,
      FALL_SECONDS,
      this.lockPosition,
      { x: x + 140, y: y + 400 },
      { x: x + 140, y: y - 1000 },
    )
      .start()
      .finished();
    if (!this.isValid()) return;
    this.setNodeActive('unclok_sp', false);
    // Restores the place and angle for the next use of this part. Whether the lock is visible is
    // up to `updateView`.
    this.resetLock();
  }

  private resetLock(): void {
    const lock = this.getNodeWithName('lock');
    if (!lock) return;
    // Must come before the two assignments, or a running animation would overwrite them in the
    // next frame.
    stopMoving(lock);
    lock.position = this.lockPosition;
    lock.angle = 0;
  }

  private claim(): void {
    const { item: group } = this;
    // Checks again at the time of the tap, because the group may have changed since the button was
    // shown.
    if (group?.canReward()) Entry.getController('CardCollectRewardViewController')?.showViewWithData(group);
  }

  private open(): void {
    const { item: group } = this;
    if (!group) return;
    if (!group.isLocked()) Entry.getController('GroupDetailViewController')?.showViewWithLoadCardAtlas(group);
    else if (CardHelper.isEntrustGroupCard(group)) TipsManager.instance?.show('card_group_needs_errand');
    else TipsManager.instance?.show('card_group_needs_level');
  }
}
