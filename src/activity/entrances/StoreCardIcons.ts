/*
 * Drives the two store card buttons: their pictures, the grey look of a card that the player does
 * not hold, the red dot for the daily gift and the time left. `refresh()` sets what changes with
 * the cards and ends in `tick()`, which updates the red dot and the countdown. Card data is read
 * anew from the controller each time; the only state kept here is the last countdown shown.
 */
import { StoreCardView } from '#common/pay/storeCards';
import { packNumber } from '#config/packNumber';
import type { Button } from '#engine/components/Button';
import { CLICK } from '#engine/components/Button';
import type { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { SDKManager } from '#platform/SDKManager';
import { EnStoreCardType } from '#schema/pb';
import { playerLevel } from '../playerLevel';
import type { EntranceResourceLoader } from './list/EntranceResourceLoader';
import { timePairs } from './list/timePairs';

export interface StoreCardNodes {
  readonly cardLayer: Node | undefined;
  readonly vipButton: Button | undefined;
  readonly adButton: Button | undefined;
  readonly timeContainer: Node | undefined;
  readonly time1: Label | undefined;
  readonly time2: Label | undefined;
  readonly unit1: Sprite | undefined;
  readonly unit2: Sprite | undefined;
}

/**
 * Looked up at each use and possibly undefined, so callers chain with `?.` and treat a missing
 * controller as "no card".
 */
const cards = () => Entry.getController('StoreHotSaleController');

/** The icons of the skip-ad card and the VIP card of the store. */
export class StoreCardIcons {
  /**
   * Numbers and units of the countdown last written. `tick()` compares with it, so labels and
   * pictures change only when the text does.
   */
  private shownTime = '';

  constructor(
    private readonly nodes: StoreCardNodes,
    private readonly loader: EntranceResourceLoader,
  ) {
    nodes.adButton?.node.on(CLICK, () => {
      Entry.getController('StoreHotSaleQuickViewController')?.showView({ StoreCardView: StoreCardView.Ad });
    });
    nodes.vipButton?.node.on(CLICK, () => Entry.getController('VipRewardViewController')?.showView());
  }

  /** False for players below the store's level, and on platforms without purchases. */
  get canShow(): boolean {
    // The level limit is inclusive: a player exactly at `storeLevel` passes.
    return cards() !== undefined && SDKManager.Pay.hasPay && playerLevel() >= packNumber('storeLevel');
  }

  refresh(): void {
    if (!this.canShow) return;
    const { adButton, vipButton, timeContainer } = this.nodes;
    this.showIcon(adButton, 'icon_ad_status', this.isAdCardValid);
    this.showIcon(vipButton, 'icon_vip_status', this.isVipCardValid);
    if (timeContainer) timeContainer.active = this.isVipCardValid;
    this.tick();
  }

  tick(): void {
    const dot = this.nodes.vipButton?.node.find('red_dot');
    // Set before the early return below, so that the dot also goes out once the card is no longer
    // valid.
    if (dot) dot.active = this.canShow && this.canClaimGift;
    if (!this.isVipCardValid) return;
    const pairs = timePairs(this.vipEnd - TickManager.timestamp, true);
    // Pairs of 1 with unit "a" and 3 with unit "b" give "1a,3b". The unit is also the name of the
    // picture loaded below.
    const neededTime = pairs.map(({ number, unit }) => number + unit).join();
    if (neededTime === this.shownTime) return;
    this.shownTime = neededTime;
    const { time1, time2, unit1, unit2 } = this.nodes;
    for (const [index, label] of [time1, time2].entries()) if (label) label.text = pairs[index]?.number ?? '';
    for (const [index, sprite] of [unit1, unit2].entries()) {
      const pair = pairs[index];
      if (!sprite) continue;
      // With a single pair, the second unit is hidden and its picture cleared, while the second
      // label gets an empty text.
      sprite.node.active = pair !== undefined;
      if (pair) void showPictureWhenLoaded(sprite, () => this.loader.loadButtonIconSprite(pair.unit));
      else clearPicture(sprite);
    }
  }

  /** True if the player can claim today's gift of the VIP card. */
  private get canClaimGift(): boolean {
    // A trial card is not enough here, although it makes the VIP icon count as held.
    return cards()?.isVipValid() === true && !cards()?.isVipDailyRewardClaimedToday();
  }

  private get isAdCardValid(): boolean {
    return this.canShow && Boolean(cards()?.isSkipAdCardValid() || cards()?.isTryCardValid());
  }

  private get isVipCardValid(): boolean {
    return this.canShow && Boolean(cards()?.isVipValid() || cards()?.isTryCardValid());
  }

  private get vipEnd(): number {
    // The end time of a valid VIP card wins over that of a trial card, even if the trial ends
    // later.
    const own = cards()?.isVipValid() ? cards()?.getCardDataByType(EnStoreCardType.STORE_CARD_VIP)?.endTime : undefined;
    return own ?? cards()?.getTryCardEndTime() ?? 0;
  }

  private showIcon(button: Button | undefined, picture: string, isHeld: boolean): void {
    const icon = button?.node.find('icon')?.getComponent(Sprite);
    if (!icon) return;
    icon.grey = !isHeld;
    void showPictureWhenLoaded(icon, () => this.loader.loadButtonIconSprite(picture));
  }
}
