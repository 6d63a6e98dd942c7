import { buy } from '#common/pay/buy';
import { windowTitleOf } from '#common/pay/windowTitleOf';
import { HotsellModel } from '#config/generated/models';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { EnPayPointType } from '#schema/pb';
import type {} from '#store/eventPacks/register';
import type { FortunateCatView } from './FortunateCatView';

const TIME_PACK_ID = '170049';

/** Controls the window of the lucky cat, and starts the purchase of time with the cat. */
@viewController('FortunateCatViewController')
export class FortunateCatViewController extends BaseViewController<FortunateCatView> {
  get pack(): HotsellModel | undefined {
    return HotsellModel.getModelById(TIME_PACK_ID);
  }

  /** Only starts the payment. `DeliveryController` grants the time. */
  async buy(): Promise<void> {
    const row = this.pack;
    if (!row) return;
    const { id, price } = row;
    Entry.getController('ActivityGiftpackController')?.trackViewBuyEvent(id);
    await buy({ point: EnPayPointType.POINT_HOT_SELL, id, price, name: 'hotsell', title: windowTitleOf(this.view) });
  }
}
