import type { Purchase } from '#common/pay/buy';
import { HotsellModel } from '#config/generated/models';
import { i18nManager } from '#framework/texts/i18nManager';
import { EnPayPointType } from '#schema/pb';

/**
 * Returns the data for buying a special card, or undefined if the table has no such card. `titleKey` is the text key of
 * the name in the payment window.
 */
export function createCardPurchase(id: string, name: string, titleKey?: string): Purchase | undefined {
  const row = HotsellModel.getModelById(id);
  const title = titleKey && i18nManager.getLabel(titleKey);
  return row && { point: EnPayPointType.POINT_HOT_SELL, id, price: row.price, name, title };
}
