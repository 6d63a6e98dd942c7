import { type StoreCardOpening, StoreCardView } from '#common/pay/storeCards';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { ViewManager } from '#framework/views/ViewManager';
import { SDKManager } from '#platform/SDKManager';
import { GiftPackController } from '../packs/GiftPackController';
import type { StoreHotSaleQuickView } from './StoreHotSaleQuickView';

const FIRST_DAY_KEY = 'com.game.store.hot.sale.first.day';
const LAST_OFFER_KEY = 'com.game.store.hot.sale.popup.date';
/**
 * Seconds since the start of the game after which a card is offered automatically. Shorter on the player's first day.
 */
const ONLINE_SECONDS = { firstDay: 600, later: 1200 } as const;

const cards = () => Entry.getController('StoreHotSaleController');

/** Opens the window with one special card of the store. It also opens automatically at certain moments. */
@registerClass('StoreHotSaleQuickViewController')
export class StoreHotSaleQuickViewController extends BaseViewController<StoreHotSaleQuickView> {
  private startTime = 0;

  override onGameStart(): void {
    this.startTime = TickManager.timestamp;
    if (PlayerManager.instance?.userData.playerData.isNew) PrefUtils.setInt(FIRST_DAY_KEY, this.startTime);
  }

  /** Does nothing if the player can't buy anything on this device. */
  override showView(opening: StoreCardOpening): void {
    if (SDKManager.Pay.hasPay) super.showView(opening);
  }

  isFirstDay(): boolean {
    return TickManager.isTimeToday(PrefUtils.getInt(FIRST_DAY_KEY));
  }

  isOnlineTimeEnough(): boolean {
    return (
      TickManager.timestamp - this.startTime >= (this.isFirstDay() ? ONLINE_SECONDS.firstDay : ONLINE_SECONDS.later)
    );
  }

  popupToday(): boolean {
    return TickManager.isTimeToday(PrefUtils.getInt(LAST_OFFER_KEY));
  }

  /** Shows the trial card, or the VIP card if the player has already had the trial card. */
  skipToRights(): void {
    this.showView({ StoreCardView: cards()?.isTryCardBuied() ? StoreCardView.Vip : StoreCardView.Try });
  }

  showRightsWhenOnlineIntervalEnough(): void {
    const isMasked = (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) > 1;
    if (isMasked || Entry.getManager('GuideManager')?.isRunning('RookieChecker')) return;
    PrefUtils.setInt(LAST_OFFER_KEY, TickManager.timestamp);
    if (cards()?.isVipValid()) return;
    // Delays the offers of `checkGiftPackViewTask`, so that a gift pack is not offered directly after this card.
    GiftPackController.lastTriggerTime = TickManager.timestamp;
    this.skipToRights();
  }

  /** True if the player can buy on this device, and can claim today's reward of the VIP card. */
  satisify(): boolean {
    const held = cards();
    return SDKManager.Pay.hasPay && held?.isVipValid() === true && !held.isVipDailyRewardClaimedToday();
  }

  /** Shows a reminder to buy or renew a VIP card, if one is due. */
  showRenewalView(): void {
    const held = cards();
    if (held?.shouldRemindUserBuyVip()) held.remindUserBuyVip();
    else if (held?.shouldRemindUserRenewalVip()) held.remindUserRenewalVip();
    else return;
    this.showView({ StoreCardView: StoreCardView.Renewal });
  }
}
