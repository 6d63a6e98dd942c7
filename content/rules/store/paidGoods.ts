import { ItemType } from '#board/items/ItemDefine';
import { PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { is } from '../../loadTables';
import { paidOutSteps } from '../../offers';
import { eventGoods } from '../../worth';
import { type Entry, goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

/** Resources that can be sold. Players earn stars, but never buy them. */
const SOLD_RESOURCES = [
  ResourceType.Power,
  ResourceType.Diamond,
  ResourceType.Coin,
  ResourceType.ShortVideo,
  ...Object.keys(eventGoods).map(Number),
];
/**
 * Value of `Triggertype` for a pack without a trigger. A trigger is an occasion for an offer, such as a new player
 * level.
 */
const NO_TRIGGER = '0';

/** Checks the contents of packs and other goods that cost money. */
export function checkPaidGoods(inspection: Inspection): void {
  const { rows, tables } = inspection;
  for (const { id, props, Triggertype } of rows('gifts'))
    checkPaid(`gifts ${id}`, props, Triggertype !== NO_TRIGGER, inspection);
  for (const { id, propId } of rows('bubbleGifts')) checkPaid(`bubbleGifts ${id}`, propId, false, inspection);
  for (const { id, props } of rows('weekCycleGifts')) checkPaid(`weekCycleGifts ${id}`, props, true, inspection);
  for (const { id, orderGift } of rows('unlimitedGifts'))
    checkPaid(`unlimitedGifts ${id}`, orderGift, false, inspection);
  for (const { name, gifts } of [...paidOutSteps(tables).values()].flat())
    for (const gift of gifts) if (gift !== '0') checkPaid(name, gift, false, inspection);
}

function checkPaid(name: string, id: string, popsUp: boolean, { row, report, has, items }: Inspection): void {
  if (!has('propss', id)) report(name, `no bundle ${id}`);
  const held = goodsOf(row('propss', id));
  const holds = (type: PropType) => held.filter((entry) => is(entry.type, type));
  for (const { id: resource } of holds(PropType.RESOURCE))
    if (!is(resource, ...SOLD_RESOURCES))
      report(name, `resource ${resource} cannot be sold. Goods of events must be listed in eventGoods.json`);
  for (const { id: what } of holds(PropType.ITEM)) {
    const item = has('mergeItems', what) ? items.get(what) : undefined;
    if (is(item?.isCreator, ItemType.TapProduce, ItemType.AutoProduce)) report(name, `sells producer ${what}`);
    if (is(item?.isCreator, ItemType.Resource) && is(item?.useRestype, ResourceType.Star))
      report(name, `sells stars as item ${what}`);
  }
  if (!popsUp) return;
  if (holds(PropType.RANDOM_PROP).length) report(name, 'a pack that opens automatically cannot contain random goods');
  const isCoin = ({ type, id: what }: Entry) => is(type, PropType.RESOURCE) && is(what, ResourceType.Coin);
  if (holds(PropType.ITEM).length > 1 || held.some(isCoin))
    report(name, 'a pack that opens automatically can only show diamonds, energy and one item');
}
