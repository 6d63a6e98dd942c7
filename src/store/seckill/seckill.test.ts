/*
 * Checks the sale's time limits with a made-up pack and a clock that each test sets by hand.
 * `SeckillViewController` works with an actual `GiftPackController`, so an offer made by one shows
 * up in the other. The countdown window is replaced by a counter, and `beforeEach` builds
 * everything anew.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ActivityType } from '#activity/ActivityType';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { GiftModel } from '#config/generated/models';
import { GiftBoxTriggerType } from '#data/enums/GiftBoxTriggerType';
import { PlayerManager } from '#data/PlayerManager';
import { startOfDay } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { SDKManager } from '#platform/SDKManager';
import { readConfig } from '#tools/schema/packConfig';
import { GiftPackController } from '../packs/GiftPackController';
import { SeckillViewController } from './SeckillViewController';

const tables = readConfig(['content/tables']);
/** Unix time in seconds of 2026-06-02, 11:41:00 in the game's time zone. */
const SALE_START = Date.UTC(2026, 5, 2, 3, 41) / 1000;
const DAY = 86_400;

let sale: SeckillViewController;
let packs: GiftPackController;
let counts: number;

beforeEach(() => {
  const stage = new Stage();
  stage.entry.addManager(PlayerManager);
  ClientConfigManager.override(tables);
  // `countdown` is in minutes, so an offer lasts 1800 seconds. `endday` is exclusive: the pack is
  // sold on 2 and 3 June.
  const row = Object.assign(new GiftModel(), {
    id: '180019',
    type: 2,
    price: 6,
    limitNum: 1,
    Triggertype: [GiftBoxTriggerType.Seckill],
    countdown: 30,
    starday: '2026-6-2',
    endday: '2026-6-4',
    actType: ActivityType.Common,
  });
  GiftModel.modelsArray.push(row);
  GiftModel.modelsMap.set(row.id, row);
  // `isShowSeckillBtn` ends by returning this value, so it must be true for the dates alone to
  // decide.
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  packs = stage.controller(GiftPackController);
  sale = stage.controller(SeckillViewController);
  counts = 0;
  vi.spyOn(sale, 'showCountDown').mockImplementation(() => void counts++);
});

/**
 * The second value is the total since the start of the test, not the number for this call.
 */
const tryAt = (time: number): [isOffered: boolean, counts: number] => {
  TickManager.syncTimestamp(time);
  sale.tryTriggerSeckillGift();
  return [packs.giftBoxs.some(({ id }) => id === '180019'), counts];
};

test('offers the pack at the start of the sale, and shows the countdown some seconds before', () => {
  // 10 seconds before the start is more than the 5 at which the countdown opens, so nothing
  // happens yet. 3 seconds is within them.
  expect(tryAt(SALE_START - 10)).toEqual([false, 0]);
  expect(tryAt(SALE_START - 3)).toEqual([true, 1]);
  // The countdown opens only once. The pack is sold for 30 minutes.
  expect(tryAt(SALE_START + 60)).toEqual([true, 1]);
  TickManager.syncTimestamp(SALE_START + 1799);
  expect(sale.isValidNow).toBe(true);
  TickManager.syncTimestamp(SALE_START + 1801);
  expect(sale.isValidNow).toBe(false);
});

test('offers the pack without a countdown after the start of the sale, and not after its end', () => {
  // Exactly 1800 seconds after the start equals the length of the offer, and the controller
  // already refuses at equality.
  expect(tryAt(SALE_START + 1800)).toEqual([false, 0]);
  // The start time is worked out anew for each day, so on the second day this is only 240 seconds
  // after it. The countdown stays closed because the start has passed.
  expect(tryAt(SALE_START + DAY + 240)).toEqual([true, 0]);
});

test('shows the entrance from two days before the sale until the day before its end date', () => {
  // Adding 8 hours turns UTC into the game's time, so the division counts the game's days. `start`
  // is midnight at the beginning of 2 June.
  const start = startOfDay(Math.floor((SALE_START + 8 * 3600) / DAY));
  const shownAt = (time: number): boolean => {
    TickManager.syncTimestamp(time);
    return sale.isShowSeckillBtn();
  };
  // Both limits are tested to the second: exactly two days before is included, while two days
  // after is the start of `endday` and is excluded.
  expect([-2 * DAY - 1, -2 * DAY, 2 * DAY - 1, 2 * DAY].map((by) => shownAt(start + by))).toEqual([
    false,
    true,
    true,
    false,
  ]);
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds.
  TickManager.syncTimestamp(start - 3725);
  expect([sale.getStartTimeToString(), sale.isBeginBuy()]).toEqual(['01:02:05', false]);
});
