/*
 * Checks the rules by which `GiftPackController` offers packs: order, triggers, purchase limits,
 * sale periods and countdowns. Each test starts with a fresh controller, a small table of packs
 * and a clock set to Monday morning. The helpers then move the clock, raise the level or deliver
 * an order, and the tests read the offered ids or the purchases left. The limits and the offered
 * list are refreshed only by calls such as `gameStart` and `resetGiftBoxs`, so moving the clock
 * alone is not enough.
 */
import { beforeEach, expect, test } from 'vitest';
import { ActivityType } from '#activity/ActivityType';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { GiftModel } from '#config/generated/models';
import { GiftBoxTriggerType as Trigger } from '#data/enums/GiftBoxTriggerType';
import { PlayerManager } from '#data/PlayerManager';
import { sendTables } from '#data/testing/sendTables';
import { fillTable } from '#data/testing/testTables';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { make } from '#schema/codec';
import { EnPayPointType, PayOrderSchema } from '#schema/pb';
import { orderDelivered } from '../delivery/paidMoments';
import { OfferStage, tables } from '../testing/OfferStage';
import { ThreeGiftController } from '../threeLevel/ThreeGiftController';
import { GiftPackController } from './GiftPackController';
import { GiftQuotaType, getNextResetTime, secondToTime } from './quotas';

const HOUR = 3600;
const DAY = 24 * HOUR;
/** Unix time in seconds of a Monday, 10:00 in the game's time zone. */
const MONDAY = Date.UTC(2026, 5, 1, 2) / 1000;

const createPack = (id: string, type: GiftQuotaType, fields: Partial<GiftModel> = {}): Partial<GiftModel> => ({
  id,
  type,
  limitNum: 1,
  actType: ActivityType.Common,
  Triggertype: [Trigger.None],
  ...fields,
});
/**
 * `countdown` is in minutes: two days are 2880, and the 180 of the energy pack are three hours.
 */
const levelPack = { Triggertype: [Trigger.Level], countdown: (2 * DAY) / 60 };
const energyPack = { Triggertype: [Trigger.AllPowerEmpty], countdown: 180 };
/** The rows of the table "gifts" in these tests. */
const PACKS = [
  createPack('180004', GiftQuotaType.EveryMonth, { weight: 60 }),
  createPack('180001', GiftQuotaType.Forever, { weight: 90 }),
  createPack('180002', GiftQuotaType.EveryDay, { weight: 80 }),
  createPack('180003', GiftQuotaType.EveryWeek, { weight: 70 }),
  createPack('180005', GiftQuotaType.Forever, { ...levelPack, TriggeNum: ['8'] }),
  createPack('180006', GiftQuotaType.Forever, { ...levelPack, TriggeNum: ['12'] }),
  createPack('180012', GiftQuotaType.EveryDay, { ...energyPack, TriggeNum: ['6'] }),
];

/**
 * `now` repeats the time given to `TickManager`, so that `forward` can add to it. Change it only
 * through `goTo`.
 */
let packs: GiftPackController;
let now: number;

const goTo = (time: number): void => {
  now = time;
  TickManager.syncTimestamp(time);
};
const forward = (seconds: number): void => goTo(now + seconds);
const offered = () => packs.giftBoxs.map(({ id }) => id);
/**
 * Returns whether reaching this level has brought a new offer.
 */
const reach = (level: number): boolean => {
  if (PlayerManager.instance) PlayerManager.instance.userData.playerData.level = level;
  return packs.triggerGiftBox(Trigger.Level);
};
/**
 * The order itself is counted by listeners of `orderDelivered`. The list of offers is rebuilt
 * afterwards, so that it reflects the purchase.
 */
const deliver = (pid: string): void => {
  packs.shopData.isPaid = true;
  orderDelivered.emit(make(PayOrderSchema, { pid, pointType: EnPayPointType.POINT_GIFT }));
  packs.resetGiftBoxs();
};
const left = (id: string) => packs.shopData.getGoodsBuyNumberById(id, 1);

// The table and the clock have to be ready before `gameStart`, which builds the offers and
// compares the time with earlier resets.
beforeEach(() => {
  new OfferStage(1);
  fillTable(GiftModel, PACKS);
  goTo(MONDAY);
  packs = new GiftPackController();
  packs.init();
  packs.gameStart();
});

test('sorts the packs by weight, and removes the first one after the first purchase', () => {
  expect(offered()).toEqual(['180001', '180002', '180003', '180004']);
  deliver('180003');
  // 180001 goes although another pack was bought. 180003 is sold out but stays, because its limit
  // is renewed weekly.
  expect(offered()).toEqual(['180002', '180003', '180004']);
});

test('offers the pack of a new level once, and the next one only after its end', () => {
  // Array elements are evaluated from left to right, so `offered()` already sees the result of
  // `reach`. Index 4 follows the four packs without a trigger.
  expect([reach(8), offered()[4]]).toEqual([true, '180005']);
  expect([reach(12), offered()]).toEqual([false, expect.not.arrayContaining(['180006'])]);
  forward(2 * DAY);
  // At exactly two days the remaining time is 0. The test goes one second further before it
  // expects the pack to be gone.
  expect(packs.countGiftTime('180005')).toBe(0);
  forward(1);
  packs.resetGiftBoxs();
  expect(offered()).not.toContain('180005');
  expect([reach(12), packs.conuntGiftTime('180006')]).toEqual([true, '2天']);
  forward(90 * DAY);
  packs.resetGiftBoxs();
  // No other level pack is running by now, so the refusal shows that 180005 is not offered a
  // second time.
  expect(reach(8)).toBe(false);
});

test('offers the energy pack after the player has run out of energy several times, one time earlier for paying players', () => {
  const isOffered = (spells: number): boolean => {
    PrefUtils.setInt('AllPowerEmpty', spells);
    return packs.triggerGiftBox(Trigger.AllPowerEmpty);
  };
  expect([isOffered(4), isOffered(5)]).toEqual([false, false]);
  packs.shopData.isPaid = true;
  // The pack's `TriggeNum` is 6. For a paying player 5 is enough, but 4 is not.
  expect([isOffered(4), isOffered(5), offered().includes('180012')]).toEqual([false, true, true]);
});

test('counts purchases of a pack with a surprise, but not if an event counts them', () => {
  // Every row of the event now sells the pack `beside`, so its orders belong to
  // `ThreeGiftController`. The tables must be replaced before that controller is initialised.
  const threeLevelGifts = tables.threeLevelGifts.map((each) => ({ ...each, pid: 'beside' }));
  ClientConfigManager.override({ ...tables, threeLevelGifts });
  fillTable(GiftModel, [...PACKS, createPack('beside', GiftQuotaType.EveryDay)]);
  new ThreeGiftController().init();
  for (const pid of ['180002', 'beside'])
    orderDelivered.emit(make(PayOrderSchema, { pid, pointType: EnPayPointType.RANDOM_GIFT }));
  // Both orders have the same point type. Only 180002 uses up its limit of 1.
  expect([left('180002'), left('beside')]).toEqual([0, 1]);
});

test('resets the limits at the first start of the game in a new day, week or month', () => {
  for (const id of ['180002', '180003', '180004']) deliver(id);
  const renewed = (time: number): number[] => {
    goTo(time);
    packs.gameStart();
    return ['180002', '180003', '180004'].map(left);
  };
  // Monday 10:00 plus 15 hours is Tuesday 01:00. Rebuilding the offers does not renew the daily
  // limit; only `gameStart` does.
  forward(15 * HOUR);
  packs.resetGiftBoxs();
  expect(left('180002')).toBe(0);
  expect(renewed(now)).toEqual([1, 0, 0]);
  // Sunday still belongs to the same week. The next line is Monday 00:00, when the weekly limit
  // returns, and 30 days after the start a new month has begun.
  expect(renewed(MONDAY + 6 * DAY)).toEqual([1, 0, 0]);
  expect(renewed(MONDAY + 7 * DAY - 10 * HOUR)).toEqual([1, 1, 0]);
  expect(renewed(MONDAY + 30 * DAY)).toEqual([1, 1, 1]);
});

test.each([
  ['2026-6-2', '2026-6-4', [false, true, true, false]],
  ['2026-6-2', '', [false, true, true, true]],
  ['', '2026-6-2', [true, false, false, false]],
])('sells a pack from "%s" until the day before "%s"', (starday, endday, days) => {
  fillTable(GiftModel, [createPack('180002', GiftQuotaType.EveryDay, { starday, endday })]);
  const isValid = days.map((_, day) => {
    // Day 0 is Monday at 00:00, so each check falls exactly on a midnight. In the first row the
    // pack is sold on Tuesday and Wednesday, and no longer from the first second of Thursday.
    goTo(MONDAY + day * DAY - 10 * HOUR);
    return packs.getGitfIsValidById('180002');
  });
  expect(isValid).toEqual(days);
});

test('shows more than one day as a number of days', () => {
  // Exactly one day is still shown in hours, because only longer durations switch to days.
  expect([DAY + 1, DAY, 59].map(secondToTime)).toEqual(['1天', '24:00:00', '00:59']);
  // On Monday the result is 6 × 86400 + 1 seconds. The extra second keeps a single remaining day
  // above the limit for showing days.
  expect(secondToTime(getNextResetTime(GiftQuotaType.EveryWeek))).toBe('6天');
  expect(secondToTime(getNextResetTime(GiftQuotaType.EveryDay))).toBe('14:00:00');
  expect(getNextResetTime(GiftQuotaType.EveryMonth)).toBe(30 * DAY - 10 * HOUR);
});

test('offers the packs with the new prices after the server has sent new tables', async () => {
  await sendTables({ gifts: PACKS.map(({ id }) => ({ id, price: 30, actType: ActivityType.Common })) });
  // The set reduces equal prices to one. An empty list of offers would fail, as its set would not
  // contain 30.
  expect(new Set(packs.giftBoxs.map(({ price }) => price))).toEqual(new Set([30]));
});
