import { ResourceType } from '#framework/constants/ResourceDefine';
import { is, list, number } from '../../loadTables';
import { offers } from '../../offers';
import { appraise } from '../../worth';
import type { Inspection } from '../Inspection';

/** Rows of "packArrays" with the offers of card boxes: bundle, currency, price, and purchases allowed each day. */
const CARD_SHOP_ROWS = ['9990002', '9990003'];
/** Value of the column `type` in the table "shops" for special offers. */
const SPECIAL_OFFERS = '2';

/** Reports false discounts, and offers that cost more than others without being worth more. */
export function checkPrices({ tables, report }: Inspection): void {
  const all = offers(tables);
  for (const { name, price, shown, discount, worth, list: highest, shelf } of all) {
    if (Number.isNaN(worth)) report(name, 'contains an item without a value, such as a producer, which cannot be sold');
    if (shown && !(shown > price && shown <= highest))
      report(name, `shows ¥${shown} crossed out, but its ${Math.round(worth)} energy would cost ¥${highest}`);
    if (discount !== undefined && shown && Number(discount) !== Math.ceil((price / shown) * 100 - 1e-9) / 10)
      report(name, `shows the discount ${discount}折, which does not match ¥${price} instead of ¥${shown}`);
    if (!shown && number(discount)) report(name, 'shows a discount, but no old price');
    for (const other of all)
      if (other.shelf === shelf && other.price < price && !(other.worth < worth))
        report(name, `costs more than ${other.name} and is not worth more`);
  }
}

/** Checks the prices in coins and diamonds. */
export function checkPurse({ tables, rows, row, report }: Inspection): void {
  const { bundle, goods, item, resource } = appraise(tables);
  for (const good of rows('shops').filter(({ moneyType }) => is(moneyType, ResourceType.Diamond, ResourceType.Coin))) {
    if (Number.isNaN(goods(good))) report(`shops ${good.id}`, 'sells an item without a value, such as a producer');
    const price = resource(good.moneyType, number(good.price));
    const isItem = good.items.length >= 4;
    if (isItem && price && price < item(good.items) * 0.99 && good.type !== SPECIAL_OFFERS)
      report(`shops ${good.id}`, `sells ${item(good.items)} energy for ${price}`);
  }
  for (const id of CARD_SHOP_ROWS) {
    const [sold, currency, price] = list(row('packArrays', id)?.unlockprice);
    const worth = bundle(sold);
    if (resource(currency, number(price)) > worth)
      report(`packArrays ${id}`, `asks ${price} of resource ${currency} for ${worth} energy`);
  }
}
