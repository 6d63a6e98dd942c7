/*
 * Tests how the weekly pack is chosen, kept, renewed, shown and prefetched, with a game clock that
 * the tests move by hand. Times count from `MONDAY`, when run 1 begins, so hour 31 is 7:00 on
 * Tuesday. The pay tag decides which pack comes next, but it has an effect only when the
 * controller chooses again. Purchases arrive as delivered orders and do not pass through the buy
 * button.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { PlayerPayTagManager, UserPayTypeID as Tag } from '#common/pay/PlayerPayTagManager';
import { prefetchRequested } from '#common/prefetchRequested';
import { ClientConfigManager } from '#config/ClientConfigManager';
import window from '#content/prefabs/remote/-views/-limitgift/prefab/limit_gift_view';
import { sendTables } from '#data/testing/sendTables';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { snowVfx } from '#framework/widgets/snowVfx';
import { blankFrame } from '#hosts/headless/Stage';
import { EnPayPointType as Point, EnActivityType as Run } from '#schema/pb';
import { DAY, HOUR, MONDAY, OfferStage, tables } from '../testing/OfferStage';
import { LimitGiftViewController } from './LimitGiftViewController';
import '#framework/views/ViewAnimators';
import './LimitGiftView';
import './register';

/** Ids of the packs for players who pay nothing, a little, and much. */
const [CHEAP, MIDDLE, DEAR] = ['2040001', '2040002', '2040003'];

let game: OfferStage;
let gift: LimitGiftViewController;

const week = (id: number) =>
  game.announce({ id, type: Run.ACTIVITY_TYPE_WEEK_LOOP_GIFT, from: MONDAY + (id - 1) * 7 * DAY, days: 7 });
/** Opens the window a number of hours after `MONDAY`, and returns the id of its pack. */
const seenAt = (hours: number): string | undefined => {
  game.goTo(hours * HOUR);
  gift.showLimintGiftView();
  return gift.giftModel?.id;
};
const buy = () => game.deliver(Point.WEEK_LOOP_GIFT, gift.giftModel?.id ?? '');

beforeEach(() => {
  game = new OfferStage();
  // The tag is shared by all tests, so it is reset here. It must be set before run 1 is announced,
  // because the controller saves the tag when it first sees a run. That makes `CHEAP` the first
  // pack.
  PlayerPayTagManager.userPayTag = Tag.NoPayUser;
  gift = game.stage.controller(LimitGiftViewController);
  // Most tests need only the choice of the pack, so no window is really opened. The price test
  // restores the method.
  vi.spyOn(gift, 'showView').mockImplementation(() => {});
  gift.gameStart();
  week(1);
});

test('keeps the pack until it is bought, and offers the next one at 6:00', () => {
  PlayerPayTagManager.userPayTag = Tag.BigPayUser;
  expect([seenAt(7), seenAt(31)]).toEqual([CHEAP, CHEAP]);
  buy();
  // The purchase at hour 31 came after 6:00, so the pack stays for the rest of Tuesday. Hour 53 is
  // 5:00 on Wednesday, still too early, and hour 54 is 6:00.
  expect([seenAt(32), seenAt(53), seenAt(54)]).toEqual([CHEAP, CHEAP, DEAR]);
  PlayerPayTagManager.userPayTag = Tag.SmallPayUser;
  // Hour 77.5 is 5:30 on Thursday. A purchase before 6:00 allows a new pack on the same day, so it
  // changes at hour 78.
  game.goTo(77.5 * HOUR);
  buy();
  expect([seenAt(77.9), seenAt(78)]).toEqual([DEAR, MIDDLE]);
});

test('chooses a pack once in each event run and once after each purchase', () => {
  const seen: string[] = [];
  for (let hour = 0; hour < 30 * 24; hour++) {
    // The clock still stands at the previous hour here, so a new run starts only in `seenAt`,
    // after the tag of the new day is set.
    if (hour % 168 === 0) week(1 + hour / 168);
    // The pay tag changes each day, but the offer changes only after a purchase or in a new event run.
    PlayerPayTagManager.userPayTag = [Tag.NoPayUser, Tag.SmallPayUser, Tag.BigPayUser][Math.floor(hour / 24) % 3] ?? '';
    const before = gift.giftModel?.id;
    const id = seenAt(hour);
    if (id !== before) seen.push(`${Math.floor(hour / 24)}:${hour % 24} ${id}`);
    // Buys at 12:00 on days 1, 6, 11, 16, 21 and 26, so a new pack is due at 6:00 on the next day,
    // unless a new run starts first, as on day 7.
    if (hour % 120 === 36) buy();
  }
  // The purchase on day 16 leaves no entry. Day 17 has the same tag as day 14, so `DEAR` is chosen
  // again.
  expect(seen).toEqual([
    '2:6 2040003',
    '7:0 2040002',
    '12:6 2040001',
    '14:0 2040003',
    '21:0 2040001',
    '22:6 2040002',
    '27:6 2040001',
    '28:0 2040002',
  ]);
});

test('opens automatically once, after the time in the table', () => {
  game.goTo(899);
  expect(gift.triggerShowView()).toBe(false);
  game.goTo(900);
  // The second call fails because the first one has set `isShowed`, not because of the time.
  expect([gift.triggerShowView(), gift.triggerShowView()]).toEqual([true, false]);
});

test('shows one day or more as a number of days', () => {
  // 86,399 seconds are 23 full hours and 3,599 seconds. One second more makes 24 hours, which
  // switches to days.
  expect([86_399, 86_400].map((seconds) => gift.formatTime(seconds))).toEqual(['23:59:59', '1天']);
});

test('shows the exact price and the next pack after a purchase, and closes with its event', async () => {
  vi.mocked(gift.showView).mockRestore();
  const { stage } = game;
  // The rows get the prices 6.8, 7.8 and 8.8 in table order.
  const weekCycleGifts = tables.weekCycleGifts.map((row, i) => ({ ...row, realAmount: 6.8 + i }));
  ClientConfigManager.override({ ...tables, weekCycleGifts });
  week(9);
  // Run 1 has the same id as the saved one, so the controller keeps the saved tag when it reads
  // the pack's row again.
  week(1);
  for (const name of ['reward_item', 'limit_gift_view'] as const)
    stage.prefab(`remote/-views/-limitgift/prefab/${name}`, window[name]);
  const assets = stage.entry.getManager(AssetsManager);
  vi.spyOn(assets ?? expect.fail(), 'loadAssetAsync').mockImplementation(async (path) => blankFrame(path) as never);
  const price = async () => {
    gift.showLimintGiftView();
    await stage.seconds(1);
    const shown = gift.getView()?.getComponentWithName('price', Label)?.text;
    return [shown, gift.getView()?.getNodeWithName('reward_layout')?.children.length];
  };
  game.goTo(7 * HOUR);
  expect(await price()).toEqual(['￥6.8', 2]);
  PlayerPayTagManager.userPayTag = Tag.BigPayUser;
  buy();
  // A delivered order does not close the window, so it is closed here. The next opening then fills
  // it with the new pack.
  gift.hideView();
  await stage.seconds(1);
  game.goTo(31 * HOUR);
  expect(await price()).toEqual(['￥8.8', 3]);
  game.goTo(7 * DAY);
  // Gives the countdown time to notice that the run has ended and to hide the window.
  await stage.seconds(2);
  expect(gift.isViewVisible).toBe(false);
});

test('downloads its window in advance while it is online', () => {
  const folders = () => {
    const found: string[] = [];
    prefetchRequested.emit((...more) => void found.push(...more));
    return found.map((folder) => folder.replace('remote/-views/-limitgift/', ''));
  };
  seenAt(1);
  expect(folders()).toEqual(['prefab', expect.stringMatching(/^-(bg|spine)\/\w+$/)]);
  // One second after the end of run 1, the listener adds no folders.
  game.goTo(7 * 24 * HOUR + 1);
  expect(folders()).toEqual([]);
});

test('lets petals fall in its window without keeping the game busy', async () => {
  const petals = new Node('flower');
  engine.root.addChild(petals);
  petals.addComponent(snowVfx);
  await game.stage.seconds(3);
  expect([petals.children.length > 0, engine.tweens.finiteCount]).toEqual([true, 0]);
});

test('sells the pack for the new price after the server has sent new tables', async () => {
  // The controller holds a row object, so it must look the row up again to see the new price. The
  // saved tag still leads to the same pack.
  await sendTables({ weekCycleGifts: tables.weekCycleGifts.map((row) => ({ ...row, realAmount: 99 })) });
  expect([gift.giftModel?.id, gift.giftModel?.realAmount]).toEqual([CHEAP, 99]);
});
