import { PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { headOf, is, list, number } from '../../loadTables';
import { paidOutSteps } from '../../offers';
import { passes } from '../../passes';
import { type Entry, goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

/** Rows of "packArrays" that sell card boxes. Their first entry is a bundle. */
const CARD_SHOP_ROWS = ['9990002', '9990003'];

/**
 * Checks that raffle tickets cannot be bought, for money or for diamonds. The raffle has prizes outside the game, so with
 * paid tickets it would be a lottery, which stores forbid.
 */
export function checkTickets(inspection: Inspection): void {
  const { rows, row, items, report } = inspection;
  const isTicket = (resource: string | undefined) => is(resource, ResourceType.LoverRewardTicket);
  const holdsTicket = ({ type, id }: Entry) => {
    if (is(type, PropType.RESOURCE)) return isTicket(id);
    if (is(type, PropType.RANDOM_PROP)) return isTicket(row('randomitems', id)?.item);
    return is(type, PropType.ITEM) && isTicket(items.get(id)?.useRestype);
  };
  const hasTicket = (bundle: string) => goodsOf(row('propss', bundle)).some(holdsTicket);

  for (const [name, bundle] of boughtBundles(inspection))
    if (hasTicket(bundle)) report(name, `sells a raffle ticket in bundle ${bundle}, which makes the raffle a lottery`);
  for (const { id, items: what } of rows('shops'))
    if (isTicket(what) || isTicket(items.get(what)?.useRestype)) report(`shops ${id}`, 'sells a raffle ticket');
  for (const table of new Set(Object.values(passes).map(({ levels }) => levels))) {
    const levels = rows(table);
    if (!levels.some(({ unlockDiamond }) => number(unlockDiamond))) continue;
    for (const { id, normalGift } of levels)
      if (hasTicket(normalGift))
        report(`${table} ${id}`, 'gives a raffle ticket, but levels of this pass can be bought for diamonds');
  }
}

/** Returns the bundles of all goods that cost money or diamonds, each with its table and row. */
function boughtBundles({ rows, row, tables }: Inspection): readonly (readonly [name: string, bundle: string])[] {
  const steps = [...paidOutSteps(tables).values()].flat();
  return [
    ...rows('gifts').map(({ id, props }) => [`gifts ${id}`, props] as const),
    ...rows('bubbleGifts').map(({ id, propId }) => [`bubbleGifts ${id}`, propId] as const),
    ...rows('weekCycleGifts').map(({ id, props }) => [`weekCycleGifts ${id}`, props] as const),
    ...rows('unlimitedGifts').map(({ id, orderGift }) => [`unlimitedGifts ${id}`, orderGift] as const),
    ...rows('unlimitedGiftPoints').map(({ id, propsId }) => [`unlimitedGiftPoints ${id}`, propsId] as const),
    ...rows('newPlayerGifts').flatMap(({ id, giftId }) =>
      list(giftId).map((gift) => [`newPlayerGifts ${id}`, gift] as const),
    ),
    ...rows('hotsells').flatMap(({ id, props, dailyprops }) =>
      [props, dailyprops].map((bundle) => [`hotsells ${id}`, bundle] as const),
    ),
    ...rows('luckyCats').flatMap(({ id, giftSet }) =>
      list(giftSet).map((gift) => [`luckyCats ${id}`, headOf(gift)] as const),
    ),
    ...steps.flatMap(({ name, gifts }) => gifts.map((gift) => [name, gift] as const)),
    ...CARD_SHOP_ROWS.map((id) => [`packArrays ${id}`, list(row('packArrays', id)?.unlockprice)[0] ?? ''] as const),
  ];
}
