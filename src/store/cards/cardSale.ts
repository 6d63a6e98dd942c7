import type { Sale } from '#common/pay/buy';
import { HotsellModel } from '#config/generated/models';
import { EnPayPointType } from '#schema/pb';

/** A card as it is ordered; nothing when the tables do not know it. */
export function cardSale(id: string, name: string, title?: string): Sale | undefined {
  const row = HotsellModel.getModelById(id);
  return row && { point: EnPayPointType.POINT_HOT_SELL, id, price: row.price, name, title };
}
