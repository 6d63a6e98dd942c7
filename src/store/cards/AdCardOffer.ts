import { playerLevel } from '#activity/playerLevel';
import { StoreCardView } from '#common/pay/storeCards';
import { packNumber } from '#config/packNumber';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { showAndWait } from '#framework/views/showAndWait';
import { SDKManager } from '#platform/SDKManager';

/**
 * Preference key. Its value is the Unix time of the last offer and the number of offers on that day, such as
 * "1767225600_2".
 */
const LAST_OFFER_KEY = 'com.game.store.hot.sale.ad.popup.date';

/** Sometimes offers the ad-free card before a video starts. */
export class AdCardOffer {
  private lastTriggerTime = 0;

  /** Offers the ad-free card if an offer is due. Resolves when the offer is closed. */
  async show(): Promise<void> {
    const [last = 0, count = 0] = PrefUtils.getString(LAST_OFFER_KEY, '0_0').split('_').map(Number);
    const shown = TickManager.isTimeToday(last) ? count : 0;
    if (!shown) PrefUtils.clearData(LAST_OFFER_KEY);
    if (playerLevel() < packNumber('videoCardLevel') || shown >= packNumber('videoCardsADay') || !SDKManager.Pay.hasPay)
      return;
    const now = TickManager.timestamp;
    const pause = packNumber('videoCardPause');
    if (TickManager.onlineTime < pause || now - this.lastTriggerTime <= pause) return;
    PrefUtils.setString(LAST_OFFER_KEY, `${now}_${shown + 1}`);
    this.lastTriggerTime = now;
    await showAndWait(Entry.getController('StoreHotSaleQuickViewController'), { StoreCardView: StoreCardView.Ad });
  }
}
