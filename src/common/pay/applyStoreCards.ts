import { Entry } from '#framework/Entry';
import type { NetworkResponse } from '#net/NetworkResponse';
import { NsStoreCardDataSchema } from '#schema/pb';

/** Updates the special cards, such as a VIP card, if the response contains them. */
export function applyStoreCards(response: NetworkResponse | undefined): void {
  const cards = response?.takeResponsePart(NsStoreCardDataSchema);
  if (cards?.isSuccess) Entry.getController('StoreHotSaleController')?.updateStoreCardDatas(cards.content);
}
