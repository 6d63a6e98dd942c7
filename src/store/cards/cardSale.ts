import type { Sale } from '#common/pay/buy';
import { HotsellModel } from '#config/generated/models';
import { i18nManager } from '#framework/i18nManager';
import { EnPayPointType } from '#schema/pb';

/** A card as it is ordered; nothing when the tables do not know it. The player reads the text of `titleKey`. */
export function cardSale(id: string, name: string, titleKey?: string): Sale | undefined {
  const row = HotsellModel.getModelById(id);
  const title = titleKey && i18nManager.getLabel(titleKey);
  return row && { point: EnPayPointType.POINT_HOT_SELL, id, price: row.price, name, title };
}
