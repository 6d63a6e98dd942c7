import { buy } from '#common/pay/buy';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { GiftModel } from '#config/generated/models';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { EnPayPointType, type RewardItem } from '#schema/pb';
import type {} from '#store/eventPacks/rows';
import { packSale } from '#store/packs/packSale';
import type { DragonLuckyGiftView } from './DragonLuckyGiftView';

const PACK_ID = '180099';
/** How reports call the event. */
const REPORT_NAME = 'fire';

/** Sells the pack of the dragon, with a sign of the player's choice. */
@viewController('DragonLuckyGiftViewController')
export class DragonLuckyGiftViewController extends BaseViewController<DragonLuckyGiftView> {
  get giftModel(): GiftModel | undefined {
    return GiftModel.getModelById(PACK_ID);
  }

  /** The free choice, and what comes with it. */
  get contents(): readonly RewardItem[] {
    return convertConfigPropsToPbDatas(this.giftModel?.props ?? '');
  }

  /** Resolves when the player is done with it. */
  async showGiftPanel(openType = 'auto'): Promise<void> {
    if (!this.giftModel) return;
    trackEvent('addgift_open', { new_open_type: openType, debris_num: 0, activity_name: REPORT_NAME });
    await showAndWait(this, openType);
  }

  /** The goods come with the paid order; chance picks a sign for whoever has not. */
  async buy(picked: readonly string[]): Promise<void> {
    const row = this.giftModel;
    if (!row) return;
    const sale = packSale(row, { point: EnPayPointType.ACTIVITY_GIFT, signs: picked });
    const sub_par = sale.rewards?.map(({ itemId }) => itemId).join() ?? '';
    trackEvent('addgift_buy', { activity_name: REPORT_NAME, wish_asknum: 0, match_stage: 0, debris_num: 0, sub_par });
    trackEvent('GiftClickBtn', { gift_id: row.id });
    Entry.getController('ActivityGiftpackController')?.trackViewBuyEvent(row.id);
    await buy(sale);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    DragonLuckyGiftViewController: DragonLuckyGiftViewController;
  }
}
