/*
 * Takes the config row of a tapped pack through two checks and then hands it to the shared payment
 * function. It keeps no state itself: running payments come from `payments`, and past purchases
 * from the gift controller.
 */
import { buy } from '#common/pay/buy';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { BubbleGiftModel } from '#config/generated/models';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { payments } from '#platform/pay/payments';
import { EnPayPointType } from '#schema/pb';
import type { MidAutumnActivityGiftView } from './MidAutumnActivityGiftView';

/** Controller of the window with the two packs of the event. The player can buy one of them. */
@viewController('MidAutumnActivityGiftViewController')
export class MidAutumnActivityGiftViewController extends BaseViewController<MidAutumnActivityGiftView> {
  /** Starts the purchase. The rewards are granted when it is delivered. */
  async buy({ id, realPrice: price, propId, superValue }: BubbleGiftModel): Promise<void> {
    const offer = Entry.getController('MidAtumnBubbleGiftController');
    // Checks both packs, not just the tapped one, because only one may be bought. While the first
    // is being paid for, a tap on the second does nothing.
    if (offer?.rows.some((row) => payments.isBuying(row.id))) return;
    if (offer?.isBought) {
      TipsManager.instance?.show('allow_buy_one_gift');
      return;
    }
    trackEvent('bubble_gift_buy', { gift_type: superValue === 1 ? '1' : '0' });
    Entry.getController('ActivityGiftpackController')?.trackViewBuyEvent(id);
    // Number of reward entries, not the sum of their amounts: 5 of one item and 10 of another
    // count as 2.
    const count = FunctionsUtils.convertConfigPropsToPbDatas(propId).length;
    const title = i18nManager.getLabel('midautumn_gift');
    await buy({ point: EnPayPointType.ACTIVITY_GIFT, id, price, name: 'gift', title, count });
  }
}
