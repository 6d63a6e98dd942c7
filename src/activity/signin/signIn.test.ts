/*
 * Plays the sign-in through its real rules, view and registrations on a headless stage. The save,
 * the gift table and the prefabs are prepared before each test; the test then calls begin(), which
 * sets the clock, adds the event run and fills `rules`. Claims are checked by the diamonds gained.
 * Time moves on when a test sets the clock or lets the stage run.
 */
import { beforeEach, expect, it } from 'vitest';
import { PropsModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import giftBoxGoods from '#content/prefabs/remote/-views/giftpack/parts/gift_box_goods';
import signInView from '#content/prefabs/remote/signin/prefab/sign_in_view';
import { Stage } from '#hosts/headless/Stage';
import { EnActivityType } from '#schema/pb';
import { ActivityManager } from '../ActivityManager';
import { newDay } from '../day/newDay';
import { popupByName } from '../popups/Popup';
import './register';
import { SignInViewController } from './SignInViewController';
import './SignInView';

/** Unix time in seconds, at 00:00 in UTC+8. */
const START = 20_000 * 86_400 - 8 * 3600;
const DAY = 86_400;
const run = (activityId: string, from: number) => ({
  activityId,
  type: EnActivityType.ACTIVITY_TYPE_SIGN_IN,
  startShowTime: from,
  endShowTime: from + 7 * DAY,
  startTime: from,
  endTime: from + 7 * DAY,
});

/** Test double for the ad manager. A video ends when the test calls `endVideo`. */
@registerClass('GameAdManager')
class Videos extends BaseManager {
  getHasVideoAd = () => true;
  getHasVideoByAdSpot = () => true;
  showRewardAd(_spot: unknown, answer: (watched: boolean) => void): void {
    endVideo = answer;
  }
}

let stage: Stage;
let endVideo: ((watched: boolean) => void) | undefined;
let rules: SignInViewController;

/**
 * The rules start last, because deleteObsoleteData() returns early without an activity. With one,
 * it gives the save seven unclaimed days unless the stored ID is already 3401.
 */
function begin(now: number): void {
  TickManager.syncTimestamp(now);
  ActivityManager.data = [run('3401', START)];
  stage.entry.addManager(ActivityManager);
  rules = stage.controller(SignInViewController);
  rules.gameStart();
}

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  // Day n pays 10 to the power of n diamonds, so the sum tells which days were paid: 110 means day
  // 1 (10) and day 2 (100), once each.
  fillTable(
    PropsModel,
    ['231037', '231038', '231039', '231040', '231041', '231042', '231043'].map((id, day) => ({
      id,
      itemtype1: 1,
      item1: String(ResourceType.Diamond),
      itemnum1: 10 ** day,
    })),
  );
  stage.prefab('remote/-views/giftpack/parts/gift_box_goods', giftBoxGoods);
  stage.prefab('remote/signin/prefab/sign_in_view', signInView);
  stage.entry.addManager(PlayerManager);
  const player = PlayerManager.instance?.userData.playerData;
  if (player) player.level = 10;
});

const diamonds = () => PlayerManager.instance?.userResData.getResourceByType(ResourceType.Diamond);
const part = (day: number, name: string) => rules.getView()?.node?.child(`items/item${day}`)?.find(name);
const shown = (day: number, name: string) => part(day, name)?.active;

/**
 * Throws for a missing node, so that a wrong name can't pass as a tap without effect. The finger
 * goes down and up at the same point, so this is no drag.
 */
function tap(node: Node | undefined): void {
  if (!node) throw new Error('There is nothing to tap.');
  const finger = { id: 1, location: node.worldPosition, screen: node.worldPosition };
  engine.touches.start(finger);
  engine.touches.end(finger);
}

it('counts days in the time zone of the game, not of the device', () => {
  // This is 23:59 in UTC+8 but 15:59 in UTC, where the date has already changed since `START`. A
  // count by UTC dates would give 1 here.
  begin(START + DAY - 60);
  expect(rules.getTodayIndex()).toBe(0);
  TickManager.syncTimestamp(START + DAY);
  expect(rules.getTodayIndex()).toBe(1);
  rules.resetDate();
  expect(rules.getNextSignTime()).toBe(DAY);
});

it("grants each day's gift once: the current one after a tap, a missed one after a video", async () => {
  begin(START + 2 * DAY);
  const held = diamonds() ?? 0;
  rules.showView();
  await stage.seconds(1);
  expect([shown(1, 're_signin_btn'), rules.isHaveCanReceiveGift()]).toEqual([false, true]);
  // Day 1 was missed, so a tap on its gift must not pay the 10 diamonds. Day 2 is today and pays
  // 100; the direct call after the taps finds it claimed and returns.
  tap(part(1, 'rewards'));
  tap(part(2, 'rewards'));
  await rules.signByDay(2);
  expect([(diamonds() ?? 0) - held, rules.isHaveCanReceiveGift()]).toEqual([100, false]);

  // Until now there was no ad manager, so canMakeUp() was false for the missed days and nothing
  // was left to claim.
  stage.entry.addManager(Videos);
  rules.updateUi();
  expect(shown(1, 're_signin_btn')).toBe(true);
  tap(part(1, 're_signin_btn'));
  endVideo?.(true);
  expect([(diamonds() ?? 0) - held, shown(1, 'cover'), shown(0, 'cover'), shown(3, 'cover')]).toEqual([
    110,
    true,
    false,
    false,
  ]);
});

it('grants the gift of a missed day if the window closes before the video ends', async () => {
  stage.entry.addManager(Videos);
  begin(START + 2 * DAY);
  const held = diamonds() ?? 0;
  rules.showView();
  await stage.seconds(1);
  tap(part(1, 're_signin_btn'));
  rules.hideView();
  await stage.seconds(1);
  // The claim must not depend on the window: the answer of the video arrives after the view has
  // gone, and still pays the 10 diamonds of day 1.
  endVideo?.(true);
  await stage.seconds(1);
  expect((diamonds() ?? 0) - held).toBe(10);
});

it('closes at the end of the event run, and starts again with the next one', async () => {
  begin(START + 6 * DAY);
  await rules.signByDay(6);
  rules.showView();
  await stage.seconds(1);
  expect(rules.isViewVisible).toBe(true);
  TickManager.syncTimestamp(START + 7 * DAY);
  await stage.seconds(2);
  expect(rules.isViewVisible).toBe(false);
  ActivityManager.data = [run('3402', START + 14 * DAY)];
  stage.entry.getManager(ActivityManager)?.onInit();
  // The save still has the ID 3401 and the claim of day 6. The new ID 3402 makes
  // deleteObsoleteData() clear the claims.
  rules.gameStart();
  // The clock is still at day 7 of the old run, so today's index in the new one is 7 - 14 = -7. No
  // state exists for it, and getSignedToday() falls back to false.
  expect([rules.signData?.signStates.some(Boolean), rules.getSignedToday()]).toEqual([false, false]);
});

it('opens automatically once a day, from level 10 on', async () => {
  begin(START);
  const popup = popupByName('SignInTask');
  const player = PlayerManager.instance?.userData.playerData;
  if (!player || !popup || !('open' in popup)) throw new Error('The sign-in has no window of its own.');
  player.level = 9;
  expect(popup.isDue()).toBe(false);
  player.level = 10;
  expect(popup.isDue()).toBe(true);
  let closed = 0;
  popup.open?.(() => closed++);
  await stage.seconds(1);
  rules.hideView();
  await stage.seconds(1);
  // Opening the window sets `todayIsOpened`, so the popup isn't due again until `newDay` runs the
  // reset from "register.ts".
  expect([closed, popup.isDue()]).toEqual([1, false]);
  newDay.emit();
  expect(popup.isDue()).toBe(true);
});
