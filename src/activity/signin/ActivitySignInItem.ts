/*
 * Shows one day of the sign-in and starts its claim, either today's directly or a missed one after
 * a rewarded video. Both ways go through `SignInView.take`, which claims through the controller
 * and refreshes the open window. `upUI` reads the state from the controller again on each refresh
 * and remembers only whether the day was claimed, to notice the moment when that changes.
 */
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { ChildView } from '#framework/views/ChildView';
import { getVideoManager } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { GiftBoxGoods } from '#shell/rewards/GiftBoxGoods';
import type { SignInView } from './SignInView';
import { SignInKind, type SignInViewController } from './SignInViewController';

/** Scale of a gift that is the only one of its day, and so has more space. */
const SINGLE_GIFT_SCALE = 1.25;

/** One day of the sign-in with its gifts. */
export class ActivitySignInItem extends ChildView {
  private gifts: readonly GiftBoxGoods[] = [];
  /**
   * Starts as true so that a day claimed earlier shows its stamp without the animation when the
   * window first draws it.
   */
  private wasClaimed = true;

  constructor(
    private readonly page: SignInView,
    private readonly rules: SignInViewController,
    private readonly index: number,
    node: Node,
  ) {
    super(page);
    this.bindNode(node);
  }

  override onInit(): void {
    this.addClickEventListenerByName('signin_btn', () => {
      // Other days can be tapped too, but `sign` claims today's gift whichever day was tapped, so
      // the tap must be dropped here.
      if (this.isToday) void this.page.sign();
    });
    this.addClickEventListenerByName('re_signin_btn', () => this.claimMissedDay());
  }

  upUI(): void {
    // Built on the first refresh and then kept, as building them again would add a second set to
    // the row. While the list is empty, the next refresh tries again.
    if (!this.gifts.length) this.gifts = this.showGifts();
    const isClaimed = this.rules.getSignStateByIndex(this.index);
    const { isToday } = this;
    this.setNodeActive('re_signin_btn', this.rules.canMakeUp(this.index));
    this.setNodeActive('cover', isClaimed);
    // Plays only on the change from unclaimed to claimed, not on later refreshes.
    if (isClaimed && !this.wasClaimed) this.stampDown();
    this.wasClaimed = isClaimed;
    for (const name of ['bg', 'purple_label']) this.setNodeActive(name, !isToday);
    for (const name of ['bg_today', 'green_label']) this.setNodeActive(name, isToday);
    for (const gift of this.gifts) {
      if (isToday && !isClaimed) gift.startLight();
      else gift.stopLight();
    }
  }

  private get isToday(): boolean {
    return this.index === this.rules.getTodayIndex();
  }

  private stampDown(): void {
    const stamp = this.getNodeWithName('cover')?.find('stamp');
    if (!stamp) return;
    // The stamp falls from 1.5 to 0.9 and springs back to 1, in 0.14 + 0.18 = 0.32 seconds.
    stamp.scale = 1.5;
    tween(stamp).to(0.14, { scale: 0.9 }, { easing: 'quadIn' }).to(0.18, { scale: 1 }, { easing: 'backOut' }).start();
  }

  private showGifts(): readonly GiftBoxGoods[] {
    const row = this.getNodeWithName('rewards');
    const template = this.page.getPrefabWithName('gift_box_goods');
    const rewards = this.rules.getRewardByIndex(this.index);
    if (!row || !template) return [];
    // Gifts receive no touches, so that the whole day works as one button.
    row.inputPaused = true;
    return rewards.map((reward) => {
      const node = instantiate(template);
      if (rewards.length === 1) node.scale = SINGLE_GIFT_SCALE;
      row.addChild(node);
      const gift = new GiftBoxGoods(this);
      gift.bindNode(node);
      gift.upUI(reward);
      return gift;
    });
  }

  private claimMissedDay(): void {
    // The window may have closed during the video; `take` still claims the gift then, but leaves
    // the display alone.
    getVideoManager()?.showRewardAd(RewardAdSpot.SignIn, (isWatched) => {
      if (!isWatched) return;
      void this.page.take(this.index, SignInKind.MakeUp);
      // Sent without waiting for the claim to finish. An open `SignInView` listens to this event
      // too, and `take` refreshes it again after the claim.
      Entry.getManager(EventManager)?.dispatchEvent(EventName.ACTIVITY_ONLINE_STATUS_CHANGE);
    });
  }
}
