/*
 * Plays the sale of event packs through on a simulated game: purchase limits, the daily pack, the
 * automatic opening, the end of an event and the purchase counts of a run. Each test gets a new
 * `OfferStage` and its own gift table. A test then announces event runs, starts the controllers,
 * moves the clock or delivers purchases, and compares the limits, the window or the save. The
 * order matters, because `gameStart` acts on the runs that are announced at that moment.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ActivityType } from '#activity/ActivityType';
import { isPlayerBusy } from '#board/boardMoments';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { packs } from '#config/packNumber';
import activityGiftpackView from '#content/prefabs/remote/-activity/-scratch/activity_gift_pack/activity_giftpack_view';
import goods from '#content/prefabs/remote/-views/giftpack/parts/gift_box_goods';
import info from '#content/prefabs/remote/-views/giftpack/parts/pop_info_window';
import { Button } from '#engine/components/Button';
import type { BaseController } from '#framework/classes/BaseController';
import { classByName, type NewClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import { EnActivityType as Event, EnPayPointType as Point } from '#schema/pb';
import { GiftPackController } from '../packs/GiftPackController';
import { DAY, HOUR, MONDAY, OfferStage, type Run, tables } from '../testing/OfferStage';
import { BaseActivityGiftController } from './BaseActivityGiftController';
import { EventPackController } from './EventPackController';
import { EventPackViewController } from './EventPackViewController';
import { registerEventPacks } from './registerEventPacks';
import './register';
import '#framework/views/ViewAnimators';

const pack = tables.gifts.find(({ id }) => id === '180002') ?? expect.fail();
const surprise = { ...(tables.propss[0] ?? expect.fail()), id: '9', itemtype1: 6, item1: '2050001', itemnum1: 1 };
/**
 * Pack 1 belongs to the scratch event and packs 2 and 3 to the balloon event. Pack 4 belongs to
 * neither, so its limit shows whether a reset reaches too far. The results of `left` have the same
 * order.
 */
const gifts = [
  { ...pack, id: '1', actType: ActivityType.Scratch, limitNum: 2 },
  { ...pack, id: '2', actType: ActivityType.Balloon, limitNum: 3, type: 1 },
  { ...pack, id: '3', actType: ActivityType.Balloon, limitNum: 1, props: '9' },
  { ...pack, id: '4', actType: ActivityType.Common, limitNum: 1 },
];

/**
 * `mayOffer` reads this variable at each offer, so a test can change the answer after the
 * registration.
 */
let suits = true;
registerEventPacks('ActivityTestpack', {
  event: Event.ACTIVITY_TYPE_BALLOON,
  rows: ActivityType.Balloon,
  daily: '3',
  folder: 'remote/-activity/-test',
  redDot: RedDotType.ChristmasGiftPack,
  offer: { when: 'fromOpening', after: 'eventPacksAfter', left: 'balloons', type: 2, mayOffer: () => suits },
  report: { opened: 'threelevel_gift_open', name: 'ball' },
});

/**
 * Stands for an event that counts purchases per run. A test sets `isNewDay` to meet the refresh
 * condition of pack 7.
 */
class Bubbles extends BaseActivityGiftController {
  readonly activityType = Event.ACTIVITY_TYPE_WHITE_DAT;
  readonly modelIds = ['7'];
  isNewDay = false;
  override get refreshCondition() {
    return new Map([['7', [this.isNewDay]]]);
  }
}

let game: OfferStage;
const left = () => gifts.map(({ id }) => game.save.shopData.getGoodsBuyNumberById(id, 0));
const run = (type: Event, id: number, from = MONDAY): Run => ({ type, id, from, days: 2 });
/**
 * The cast from the registered name is not checked by the compiler, so the class is checked at run
 * time. This calls `init` but not `gameStart`, which leaves tests free to announce runs in
 * between.
 */
const bring = <T extends BaseController>(name: string, type: abstract new () => T): T => {
  const made = game.stage.controller(classByName(name) as NewClass<T>);
  expect(made).toBeInstanceOf(type);
  made.init();
  return made;
};

beforeEach(() => {
  game = new OfferStage();
  suits = true;
  const [row] = packs.eventPacksAfter;
  // Makes the automatic opening due 3 seconds after the timer starts, which is less than the 4
  // seconds of one `wait` below.
  const soon = { ...(tables.packs[0] ?? expect.fail()), id: row, unlockprice: 3 };
  ClientConfigManager.override({
    ...tables,
    gifts,
    packs: [...tables.packs, soon],
    propss: [...tables.propss, surprise],
  });
  game.stage.controller(GiftPackController).init();
});

test('resets the limits of an event once at the start of its event run, and no other limits', () => {
  const events = ['ActivityGiftpackController', 'ActivityTestpackController'].map((name) =>
    bring(name, EventPackController),
  );
  const start = () => {
    for (const event of events) event.gameStart();
  };
  // Neither event sets a `slot`, so both use the default field of the save. The start of one must
  // still not look like a new run to the other.
  game.announce(run(Event.ACTIVITY_TYPE_SCRATCH, 11), run(Event.ACTIVITY_TYPE_BALLOON, 21));
  start();
  expect(left()).toEqual([2, 3, 1, 0]);
  for (const { id } of gifts) game.save.shopData.setGoodsBuyNumberById(id, 0);
  start();
  expect(left()).toEqual([0, 0, 0, 0]);
  // Only the scratch event has a new run id, 12 instead of 11. Pack 1 therefore gets its limit of
  // 2 back, while the balloon packs stay at 0.
  game.announce(run(Event.ACTIVITY_TYPE_SCRATCH, 12), run(Event.ACTIVITY_TYPE_BALLOON, 21));
  start();
  expect(left()).toEqual([2, 0, 0, 0]);
});

test('recognises the event run in an older save', () => {
  // The save already names run 11, so starting the event must not grant the limits again.
  game.save.activityData.giftActivityData.giftActivityIdOne = '11';
  game.announce(run(Event.ACTIVITY_TYPE_SCRATCH, 11));
  bring('ActivityGiftpackController', EventPackController).gameStart();
  expect(left()).toEqual([0, 0, 0, 0]);
});

test('shows the daily pack first, and resets its limit at midnight even if it contains a surprise', () => {
  const packs = bring('ActivityTestpackController', EventPackController);
  game.announce(run(Event.ACTIVITY_TYPE_BALLOON, 21));
  packs.gameStart();
  expect(packs.shownRows().map(({ id }) => id)).toEqual(['3', '2']);
  // One hour before midnight, one purchase of each balloon pack lowers pack 3 from 1 to 0 and pack
  // 2 from 3 to 2. At midnight only pack 3, the daily one, is filled up again.
  game.goTo(23 * HOUR);
  game.deliver(Point.RANDOM_GIFT, '3');
  game.deliver(Point.POINT_GIFT, '2');
  expect([packs.isDailySoldOut, left()]).toEqual([true, [0, 2, 0, 0]]);
  game.goTo(DAY);
  expect([packs.isDailySoldOut, left()]).toEqual([false, [0, 2, 1, 0]]);
});

test('opens the window automatically some time after the start of the event, and shows a red dot until then', async () => {
  const { stage } = game;
  stage.prefab('remote/-views/giftpack/parts/gift_box_goods', goods);
  stage.prefab('remote/-views/giftpack/parts/pop_info_window', info);
  // The test event borrows the scratch event's prefab under the path that follows from its own
  // folder and class name.
  stage.prefab('remote/-activity/-test/activity_testpack_view', activityGiftpackView);
  bring('ActivityTestpackController', EventPackController);
  const window = bring('ActivityTestpackViewController', EventPackViewController);
  // Without a run there are no packs to show, so `gameStart` starts no timer. The count keeps its
  // default of 3, and the red dot shows because the window has not been opened today.
  game.announce();
  window.gameStart();
  const wait = async (): Promise<unknown> => {
    await stage.seconds(4);
    return [window.isViewVisible, window.showCount, RedDotManager.showFactor(RedDotType.ChristmasGiftPack)];
  };
  expect(await wait()).toEqual([false, 3, true]);
  game.announce(run(Event.ACTIVITY_TYPE_BALLOON, 21));
  const tell = () =>
    Entry.getManager(EventManager)?.dispatchEvent(EventName.ACTIVITY_OPEN_STATUS_CHANGE, {
      id: 21,
      type: Event.ACTIVITY_TYPE_BALLOON,
    });
  // The offer is skipped if the event refuses it, even if the player is busy, too.
  suits = false;
  isPlayerBusy.attach('test', () => !suits);
  tell();
  expect(await wait()).toEqual([false, 3, true]);
  suits = true;
  // A delayed offer would come back 5 seconds after the refusal at second 3, thus at second 8.
  // These two waits reach second 12, so a closed window proves that the offer was dropped.
  await wait();
  expect(await wait()).toEqual([false, 3, true]);
  // A busy player only delays the offer.
  isPlayerBusy.attach('test', () => true);
  tell();
  expect(await wait()).toEqual([false, 3, true]);
  isPlayerBusy.detach('test');
  // The offer at second 3 finds the player busy and is repeated at second 8. The waits end at
  // seconds 8 and 12, so the last one sees the open window, one opening less and no red dot.
  await wait();
  expect(await wait()).toEqual([true, 2, false]);
});

test('sells nothing in an open window after the event has ended', async () => {
  const { stage } = game;
  stage.prefab('remote/-views/giftpack/parts/gift_box_goods', goods);
  stage.prefab('remote/-views/giftpack/parts/pop_info_window', info);
  stage.prefab('remote/-activity/-test/activity_testpack_view', activityGiftpackView);
  const packs = bring('ActivityTestpackController', EventPackController);
  const window = bring('ActivityTestpackViewController', EventPackViewController);
  // With `daysAfter`, the run stays online for a day after its two days of sale, so the window
  // remains open but must not sell.
  game.announce({ ...run(Event.ACTIVITY_TYPE_BALLOON, 21), daysAfter: 1 });
  packs.gameStart();
  window.showView();
  await stage.seconds(2);
  // The payment fails at once, so no purchase changes the limits. The number of calls alone shows
  // whether a tap reached the payment.
  const pay = vi.spyOn(SDKManager.Pay, 'pay').mockImplementation((_order, answer) => answer(PayFailCode.Elsewhere));
  const tap = async () => {
    window.getView()?.getNodeWithName('activity_box_item_style_0')?.find('buyBtn')?.getComponent(Button)?.click();
    await stage.seconds(1);
    return pay.mock.calls.length;
  };
  game.goTo(2 * DAY);
  // Gives the window's repeating timer time to pass the new state to the cells.
  await stage.seconds(1.5);
  expect([window.isViewVisible, await tap()]).toEqual([true, 0]);
  // The same run now starts a day later and is therefore still on sale at this time, so the same
  // button must work again.
  game.announce(run(Event.ACTIVITY_TYPE_BALLOON, 21, MONDAY + DAY));
  await stage.seconds(1.5);
  expect(await tap()).toBe(1);
});

test('counts purchases for the event run, resets them when their conditions are met, and deletes them after its end', () => {
  const bubbles = new Bubbles();
  game.announce(run(Event.ACTIVITY_TYPE_WHITE_DAT, 31));
  bubbles.init();
  bubbles.gameStart();
  game.deliver(Point.ACTIVITY_GIFT, '7');
  game.deliver(Point.RANDOM_GIFT, '7');
  game.deliver(Point.POINT_GIFT, '7');
  game.deliver(Point.ACTIVITY_GIFT, '8');
  // Pack 7 was delivered three times but counts 2, so not every pay point is counted, and pack 8
  // does not add to it. A count of 2 uses up a limit of 2 but not a limit of 3.
  expect([bubbles.getDataById('7')?.coutn, bubbles.getCanBuy('7', 2), bubbles.getCanBuy('7', 3)]).toEqual([
    2,
    false,
    true,
  ]);
  // Adding one more would exceed the limit of 2, so the call returns false and leaves the count
  // unchanged.
  expect([bubbles.addCount('7', 1, 2), bubbles.getDataById('7')?.coutn]).toEqual([false, 2]);
  bubbles.isNewDay = true;
  bubbles.refreshData();
  expect(bubbles.getCanBuy('7', 1)).toBe(true);
  // A new run id ends run 31, whose record must disappear from the save.
  game.announce(run(Event.ACTIVITY_TYPE_WHITE_DAT, 32));
  bubbles.refreshActivityData();
  expect(game.save.activityGiftDatas?.packs).toEqual([]);
});
