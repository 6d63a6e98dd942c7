import { buy } from '#common/pay/buy';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { GiftModel } from '#config/generated/models';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { EnPayPointType, type RewardItem } from '#schema/pb';
import type {} from '#store/eventPacks/register';
import { createPackPurchase } from '#store/packs/createPackPurchase';
import type { DragonLuckyGiftView } from './DragonLuckyGiftView';

const PACK_ID = '180099';
const REPORT_NAME = 'fire';

/** Sells the dragon pack. The player can choose the zodiac sign in it. */
@viewController('DragonLuckyGiftViewController')
export class DragonLuckyGiftViewController extends BaseViewController<DragonLuckyGiftView> {
  get giftModel(): GiftModel | undefined {
    return GiftModel.getModelById(PACK_ID);
  }

  /** Rewards in the pack. The first one is the sign that the player can choose. */
  get contents(): readonly RewardItem[] {
    return convertConfigPropsToPbDatas(this.giftModel?.props ?? '');
  }

  /** Opens the window. Resolves when it has closed. */
  async showGiftPanel(openType = 'auto'): Promise<void> {
    if (!this.giftModel) return;
    trackEvent('addgift_open', { new_open_type: openType, debris_num: 0, activity_name: REPORT_NAME });
    await showAndWait(this, openType);
  }

  /**
   * Starts the purchase. The rewards are granted when it is delivered. If the player has not chosen a sign, a random
   * one is used.
   */
  async buy(picked: readonly string[]): Promise<void> {
    const row = this.giftModel;
    if (!row) return;
    const sale = createPackPurchase(row, { point: EnPayPointType.ACTIVITY_GIFT, signs: picked });
    const sub_par = sale.rewards?.map(({ itemId }) => itemId) ?? [];
    trackEvent('addgift_buy', { activity_name: REPORT_NAME, wish_asknum: 0, match_stage: 0, debris_num: 0, sub_par });
    trackEvent('GiftClickBtn', { gift_id: row.id });
    Entry.getController('ActivityGiftpackController')?.trackViewBuyEvent(row.id);
    await buy(sale);
  }
}
