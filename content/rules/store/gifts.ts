import { PropType } from '#framework/constants/GameEnum';
import { startOfDay } from '#store/packs/quotas';
import { headOf, is, list, number } from '../../loadTables';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

/** Minimum number of possible rewards of each type in the gift boxes, at player level `FIRST_LEVEL`. */
const MIN_BOXES = { 1: 3, 2: 2, 3: 1 } as const;
const FIRST_LEVEL = 5;

/** A date such as "2027-3-20". */
const DATE = /^\d{4}-(0?[1-9]|1[0-2])-(0?[1-9]|[12]\d|3[01])$/;

/** Checks that the gift boxes have enough possible rewards, and that the contents of packs and other gifts exist. */
export function checkGifts({ rows, row, report, has, reward }: Inspection): void {
  const boxes = rows('giftBoxss');
  for (const { id, chestItem } of boxes) reward(`gift box ${id}`, chestItem);
  for (const [kind, least] of Object.entries(MIN_BOXES))
    if (boxes.filter(({ type, unlockValue }) => type === kind && number(unlockValue) <= FIRST_LEVEL).length < least)
      report('giftBoxss', `fewer than ${least} rows of type ${kind} at level ${FIRST_LEVEL}`);
  for (const { id, giftSet } of rows('luckyCats'))
    for (const gift of list(giftSet)) reward(`lucky cat ${id}`, headOf(gift));
  const named = {
    gifts: rows('gifts').map(({ id, props }) => [id, props]),
    hotsells: rows('hotsells').map(({ id, props }) => [id, props]),
    growFunds: rows('growFunds').map(({ id, growGift }) => [id, growGift]),
    lifelongFunds: rows('lifelongFunds').map(({ id, lifelongGift }) => [id, lifelongGift]),
    newPlayerGifts: rows('newPlayerGifts').map(({ id, giftId }) => [id, giftId]),
    midAtumBonuss: rows('midAtumBonuss').map(({ id, bonus }) => [id, bonus]),
  };
  for (const [table, all] of Object.entries(named))
    for (const [id, bundles] of all)
      for (const bundle of list(bundles)) if (!has('propss', bundle)) report(`${table} ${id}`, `no bundle ${bundle}`);
  for (const { id, starday, endday } of rows('gifts')) {
    for (const day of [starday, endday])
      if (day && !DATE.test(day)) report(`gifts ${id}`, `"${day}" is no date such as 2027-3-20`);
    if (starday && endday && startOfDay(starday) >= startOfDay(endday))
      report(`gifts ${id}`, 'is never sold, because endday must be after starday');
  }
  for (const { id, props } of rows('hotsells'))
    if (!goodsOf(row('propss', props)).some((entry) => is(entry.type, PropType.HOT_SELL) && entry.id === id))
      report(`hotsells ${id} props`, `players would pay for nothing, because bundle ${props} does not contain ${id}`);
  for (const { id, priceLevel, prices, giftId } of rows('newPlayerGifts'))
    if (new Set([priceLevel, prices, giftId].map((cell) => cell.split(',').filter(Boolean).length)).size > 1)
      report(`newPlayerGifts ${id}`, 'needs a price and a bundle for each price level (priceLevel, prices, giftId)');
}
