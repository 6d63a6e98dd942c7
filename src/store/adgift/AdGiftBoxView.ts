/*
 * Runs the gift box window with its boxes, blinking lamps, reward totals and countdown. onInit()
 * builds boxes and lamps from the window's nodes, and refresh() fills them from the controller,
 * which owns the offer. While the window is open, an event redraws it after a new set was drawn.
 * shownOffer ties the totals to one set, so they are rebuilt only when refreshTime changes.
 */
import { PlayerPayTagManager, UserPayType } from '#common/pay/PlayerPayTagManager';
import { Skeleton } from '#engine/components/Skeleton';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import type { RewardItem } from '#schema/pb';
import { AdGiftBoxItem } from './AdGiftBoxItem';
import { AdGiftBoxLight } from './AdGiftBoxLight';
import type { AdGiftBoxViewController } from './AdGiftBoxViewController';
import { showGiftReward, turnGlow } from './giftReward';

const TITLE = 'GoodGifts';

/** A window with six gift boxes and the total of their rewards. */
@registerClass('AdGiftBoxView')
export class AdGiftBoxView extends BaseView<'remote/adgift/ad_gift_box_view'> {
  private boxes: readonly AdGiftBoxItem[] = [];
  /**
   * refreshTime of the set whose totals are on display, or 0 before the first one.
   */
  private shownOffer = 0;

  override onInit(): void {
    const boxes = this.getNodeWithName('items')?.children ?? [];
    this.boxes = boxes.map((node, index) => new AdGiftBoxItem(this, node, index));
    const lamps = this.getNodeWithName('lights')?.children ?? [];
    for (const [index, node] of lamps.entries()) new AdGiftBoxLight(this, node, index);
    this.addClickEventListenerByName('click_hide_mask', () => this.viewController?.hideView());
    this.addEventListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => {
      // The event also comes when only the entrance appears or disappears, so the time tells
      // whether the boxes are new.
      if (this.isActive() && this.shownOffer !== this.rules.userAdGiftBoxData.refreshTime) this.refresh();
    });
    this.loopCall(0, 1, () => this.showTime());
  }

  override onOpen(): void {
    this.blocksTouches = false;
    // True for players tagged UnPayUser. For others the mask is off, so a tap on it can't close
    // the window.
    const isFree = Entry.getManager(PlayerPayTagManager)?.getPayType() === UserPayType.UnPayUser;
    this.setNodeActive('click_hide_mask', isFree);
    this.refresh();
    void this.showTitle();
  }

  get rules(): AdGiftBoxViewController {
    return this.viewController as AdGiftBoxViewController;
  }

  set blocksTouches(isOpening: boolean) {
    this.setNodeActive('click_mask', isOpening);
  }

  /** Updates the boxes. If they are new, also updates the total of their rewards. */
  refresh(): void {
    this.showContents();
    for (const box of this.boxes) box.refresh();
  }

  private async showTitle(): Promise<void> {
    const title = this.getComponentWithName(TITLE, Skeleton);
    if (title?.has('Enter')) await title.play('Enter');
    // The window may have closed while 'Enter' played.
    if (this.isValid()) title?.setAnimation(TITLE, true);
  }

  private showContents(): void {
    const template = this.getPrefabWithName('reward');
    const layoutNode = this.getNodeWithName('reward_layout');
    // Must come before refreshTime is read: if the table no longer has a stored reward, reading
    // the contents draws a new set and changes that time.
    const rewards = totals(this.rules.contents);
    const { refreshTime } = this.rules.userAdGiftBoxData;
    if (!template || !layoutNode || this.shownOffer === refreshTime) return;
    this.shownOffer = refreshTime;
    // Copied first, since destroying a child may change the list.
    for (const each of [...layoutNode.children]) each.destroy();
    for (const reward of rewards) {
      const node = instantiate(template);
      layoutNode.addChild(node);
      showGiftReward(node, reward);
      const glow = node.find('guang');
      if (glow) glow.scale = 0.7;
      turnGlow(node);
    }
  }

  private showTime(): void {
    // At 0 seconds the countdown still shows; from -1 on, 'over_label' replaces it.
    const left = this.rules.interval;
    this.setNodeActive('time_label', left >= 0);
    this.setNodeActive('over_label', left < 0);
    this.setText('time_label', TickManager.formatActivityButtonTime(Math.max(0, left)));
  }
}

/** Adds up the rewards of the same kind. */
function totals(rewards: readonly RewardItem[]): readonly RewardItem[] {
  const kinds = [...new Set(rewards.map(({ type }) => type))].sort((a, b) => a - b);
  return kinds.flatMap((kind) => {
    const same = rewards.filter(({ type }) => type === kind);
    // Only the type decides what is added up; the other fields come from the first reward. Amounts
    // of 10, 20 and 30 give one entry of 60, in a copy that leaves the source unchanged.
    return same[0] ? { ...same[0], amount: same.reduce((sum, { amount }) => sum + amount, 0) } : [];
  });
}
