import { ResourceType } from '#framework/constants/ResourceDefine';
import { storesWithout } from '#platform/pay/storePrices';
import { is, list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Id of the row in "packArrays" with the prices of one, two and three selected cards. */
const CARD_PRICES = '9990005';

/** Checks the prices in yuan, because some platforms allow only certain prices. */
export function checkStorePrices(inspection: Inspection): void {
  for (const [name, price] of pricesInYuan(inspection))
    for (const store of storesWithout(number(price)))
      inspection.report(name, `costs ¥${price}, which cannot be charged by ${store}`);
}

/** Returns prices in yuan, each with its table and row. */
function pricesInYuan({ rows, row }: Inspection): readonly (readonly [name: string, price: string])[] {
  return [
    ...rows('shops')
      .filter(({ moneyType }) => is(moneyType, ResourceType.Money))
      .map(({ id, price }) => [`shops ${id}`, price] as const),
    // The little shop gives goods with the price 0 for free.
    ...rows('unlimitedGifts')
      .filter(({ moneyType, price }) => is(moneyType, ResourceType.Money) && price !== '0')
      .map(({ id, price }) => [`unlimitedGifts ${id}`, price] as const),
    ...rows('hotsells').map(({ id, price }) => [`hotsells ${id}`, price] as const),
    ...rows('gifts').map(({ id, price }) => [`gifts ${id}`, price] as const),
    ...rows('banks').map(({ id, price }) => [`banks ${id}`, price] as const),
    ...rows('weekCycleGifts').map(({ id, realAmount }) => [`weekCycleGifts ${id}`, realAmount] as const),
    ...rows('bubbleGifts').map(({ id, realPrice }) => [`bubbleGifts ${id}`, realPrice] as const),
    ...list(row('packArrays', CARD_PRICES)?.unlockprice).map((price) => [`packArrays ${CARD_PRICES}`, price] as const),
  ];
}
