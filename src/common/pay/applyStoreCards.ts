import { Entry } from '#framework/Entry';
import type { NetworkResponse } from '#net/NetworkResponse';
import { NsStoreCardDataSchema } from '#schema/pb';

/** Cards of the store can come along with any reward. */
export function applyStoreCards(response: NetworkResponse | undefined): void {
  const cards = response?.takeResponsePart(NsStoreCardDataSchema);
  if (cards?.isSuccess) Entry.getController('StoreHotSaleController')?.updateStoreCardDatas(cards.content);
}
