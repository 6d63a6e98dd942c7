import { buy } from '#common/pay/buy';
import { GiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { SDKManager } from '#platform/SDKManager';
import { EnPayPointType } from '#schema/pb';
import type {} from './SkyController';
import type { SkyLimitGiftView } from './SkyLimitGiftView';

const DAY = 86_400;

/** Sells a pack with meteor pieces in the last days of the balloon race. */
@viewController('SkyLimitGiftViewController')
export class SkyLimitGiftViewController extends BaseViewController<SkyLimitGiftView> {
  readonly pID = '180097';

  get gift(): GiftModel | undefined {
    return GiftModel.getModelById(this.pID);
  }

  /** Only to who plays, and as long as the pieces can become a wish. */
  canShowLimitGift(): boolean {
    const { activity, isPlayable = false, isParticipated = false } = Entry.getController('SkyController') ?? {};
    const isNearEnd = (activity?.intervalToClose() ?? DAY * 99) <= packNumber('30311', 1) * DAY;
    return SDKManager.Pay.hasPay && isPlayable && isParticipated && isNearEnd;
  }

  tryShowGiftView(openType: 'home' | 'note'): void {
    if (!this.canShowLimitGift()) return;
    trackEvent('addgift_open', { new_open_type: openType, activity_name: 'sky' });
    this.showView();
  }

  async pay(): Promise<void> {
    const { gift } = this;
    if (!gift) return;
    trackEvent('addgift_buy', { activity_name: 'sky' });
    await buy({ point: EnPayPointType.POINT_GIFT, id: gift.id, price: gift.price, name: gift.giftname });
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SkyLimitGiftViewController: SkyLimitGiftViewController;
  }
}
