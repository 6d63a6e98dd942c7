/*
 * Gives the calendar window its VIP days, which are worked out by StoreHotSaleController.
 */
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { VipRewardView } from './VipRewardView';
import type { VipDay } from './vipDays';

/** Opens the calendar of the VIP card. */
@registerClass('VipRewardViewController')
export class VipRewardViewController extends BaseViewController<VipRewardView> {
  vipRewardInfos(): readonly VipDay[] {
    // Without that controller the result is an empty list, so callers need no check for undefined.
    return Entry.getController('StoreHotSaleController')?.vipDailyInfos() ?? [];
  }
}
