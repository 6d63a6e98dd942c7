/*
 * Checks the cat's rules together with its real window in a simulated event. Each test starts with
 * a new event whose rules are running, then moves the time and looks at the saved data and at
 * `opened`, the list of windows that appeared. The expected times rest on 10 free minutes and 30
 * bought ones.
 */
import { beforeEach, expect, it } from 'vitest';
import { entranceOf } from '#activity/entrances/Entrance';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { Label } from '#engine/components/Label';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { drawGift } from './catGifts';
import { FortunateCatController, FortunateCatViewType } from './FortunateCatController';
import { FortunateCatViewController } from './FortunateCatViewController';
import './FortunateCatView';
import './register';

let event: OpenEvent<FortunateCatController>;
let cat: FortunateCatController;
let window: FortunateCatViewController;
let opened: unknown[];
const data = () => cat.activityData ?? expect.fail();
const minutesLeft = () => (data().end - TickManager.timestamp) / 60;
/**
 * One minute as a part of an hour, for `event.at`.
 */
const MINUTE = 1 / 60;
const VIEW_PREFAB = 'remote/-activity/fortunateCat/prefab/fortunate_cat_view';
/**
 * Tells the mode from the screen instead of from the call: `onOpen` activates the `welcome` node
 * only for `FORCE`.
 */
const shownMode = () =>
  window.getView()?.getNodeWithName('welcome')?.active ? FortunateCatViewType.FORCE : FortunateCatViewType.NORMAL;

beforeEach(() => {
  event = openEvent(FortunateCatController, { startsRules: true });
  cat = event.rules;
  opened = [];
  window = event.stage.controller(FortunateCatViewController);
  window.viewDidAppear = () => void opened.push(shownMode());
});

it('starts automatically after the first order, only once, and not if its window cannot open', async () => {
  const { stage } = event;
  await stage.seconds(2);
  expect(opened).toEqual([]);
  const restore = stage.makeUnavailable(VIEW_PREFAB);
  cat.countOrder(1);
  await stage.seconds(3);
  expect([opened, cat.rightIsWorking]).toEqual([[], false]);
  restore();
  // The failed attempt has cleared `firstTaskCompleteFlag`, so the window needs another order and
  // does not come back by itself.
  cat.countOrder(1);
  await stage.seconds(2);
  // The first free time leaves the daily one unused, so `hasOpenFreeRight` is still false.
  expect([opened, cat.rightIsWorking, cat.hasOpenFreeRight]).toEqual([[FortunateCatViewType.FORCE], true, false]);
  cat.countOrder(2);
  expect(data()).toMatchObject({ finishTasksInRighting: 1, finshMiddleTasks: 1 });
  window.hideView();
  await event.at(11 * MINUTE);
  await stage.seconds(1);
  // After the 10 minutes, the timer has reported the orders and set their count to 0, and the end
  // of the first free time has led to an offer.
  expect([opened, data().isInForceTime, data().finishTasksInRighting]).toEqual([
    [FortunateCatViewType.FORCE, FortunateCatViewType.NORMAL],
    false,
    0,
  ]);
});

it('announces the length of the first free time, even if the daily free time was used before', async () => {
  // With this flag alone, the window would offer the paid duration of 30 minutes.
  data().dailyRight = true;
  cat.countOrder(1);
  await event.stage.seconds(2);
  const shownMinutes = window.getView()?.getComponentWithName('timetips', Label)?.text;
  expect([opened, shownMinutes, Math.round(minutesLeft())]).toEqual([[FortunateCatViewType.FORCE], '10', 10]);
});

it('shows the entrance after the first free time, even if it ended while the player was away', async () => {
  const isSeen = () => entranceOf(ClientActivityType.FORTUNATE_CAT)?.canShow();
  expect(isSeen()).toBe(false);
  Object.assign(data(), { isParticipated: true, isInForceTime: true, end: TickManager.timestamp + 600 });
  expect(isSeen()).toBe(false);
  // The cat still counts as active in the second at which its time ends, so 600 seconds would not
  // be enough.
  TickManager.syncTimestamp(TickManager.timestamp + 601);
  expect(isSeen()).toBe(true);
});

it('gives free time once a day, but not while the cat is active', () => {
  expect([cat.takeFreeRight(), cat.takeFreeRight(), minutesLeft()]).toEqual([true, false, 10]);
  cat.renewDay();
  // The daily flag is free again, but the running time still blocks a second start.
  expect([cat.takeFreeRight(), minutesLeft()]).toEqual([false, 10]);
});

it('adds bought time completely, even during free time or after the event', async () => {
  cat.addRightTime();
  expect([minutesLeft(), cat.hasOpenFreeRight]).toEqual([30, false]);
  cat.addRightTime();
  expect(minutesLeft()).toBe(60);
  await event.at(80);
  expect([cat.rightIsWorking, cat.canTake()]).toEqual([false, true]);
  // The old end is long past, so the 30 minutes count from now and not from that end.
  cat.addRightTime();
  expect(minutesLeft()).toBe(30);
});

it('offers more time once a day after some orders without the cat, when the player pauses', async () => {
  // Otherwise the first order would open the explaining window instead of an offer.
  data().isParticipated = true;
  for (let order = 1; order <= 12; order++) {
    event.stage.tap();
    cat.countOrder(1);
  }
  // The orders only schedule the offer, which waits until the touch has ended.
  expect(opened).toEqual([]);
  await event.stage.seconds(3);
  // Several orders may have scheduled an offer, but the first one to open resets the order count,
  // so the others find that none is due.
  expect(opened).toEqual([FortunateCatViewType.NORMAL]);
});

it.each([1, 2, 3])('gives a reward for orders of level %i', (level) => {
  expect(drawGift(level)?.amount).toBeGreaterThan(0);
});
