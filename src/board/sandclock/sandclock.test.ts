/*
 * Follows sand clocks from use to the report of their end, with the real controller, window prefab
 * and player data on a headless stage. Two kinds of time pass here: `stage.seconds` lets windows
 * and timers run, and `syncTimestamp` jumps the game's clock by minutes. The end of a sand clock
 * is noticed by a timer, so a test must let some seconds pass after a jump.
 */
import { beforeEach, expect, test } from 'vitest';
import { MergeItemModel, PackArrayModel, PackModel } from '#config/generated/models';
import clockView from '#content/prefabs/remote/-views/sandclock/prefab/click_sand_clock_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { eventTracked } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { Stage } from '#hosts/headless/Stage';
import { isProductionFree } from '../boardMoments';
import './ClickSandClockView';
import { ClickSandClockViewController } from './ClickSandClockViewController';

const START = 1_700_000_000;
const MINUTE = 60;
const CLOCK = '10291';
let stage: Stage;
let clock: ClickSandClockViewController;
let reports: unknown[];

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  fillTable(PackModel, []);
  // The first row lists the free lines, which here include the basket but not the oven. The second
  // pairs the sand clock with its 30 minutes.
  fillTable(PackArrayModel, [
    { id: '9990041', unlockprice: ['20002'] },
    { id: '9990042', unlockprice: [CLOCK, '30'] },
  ]);
  fillTable(MergeItemModel, [
    { id: 'basket', ownchain: '20002' },
    { id: 'oven', ownchain: '20099' },
    { id: CLOCK, ownchain: '20098' },
  ]);
  stage.prefab('remote/-views/sandclock/prefab/click_sand_clock_view', clockView);
  TickManager.syncTimestamp(START);
  stage.entry.addManager(PlayerManager);
  clock = stage.controller(ClickSandClockViewController);
  clock.onGameStart();
  reports = [];
  // Collects only the reports of an ended sand clock; other events are ignored.
  eventTracked.attach('test', (name, parameters) => {
    if (name === 'recharge_end') reports.push(parameters);
  });
});

const end = () => PlayerManager.instance?.userData.playerData.cdTime;
/** True if the sand clock is saved as a received item. */
const kept = () => PlayerManager.instance?.userData.unclaimedData.unclaimedItemData.has(CLOCK);
const free = () => ['basket', 'oven'].map((id) => isProductionFree.ask(id));

test('starts the first sand clock when its window closes, and adds the time of further ones', async () => {
  clock.checkUserItemView(CLOCK);
  await stage.seconds(1);
  // While the window is open, no time runs yet and the sand clock is kept among the received
  // items.
  expect([end(), free(), kept()]).toEqual([0, [false, false], true]);
  clock.hideView();
  await stage.seconds(1);
  expect([free(), kept()]).toEqual([[true, false], false]);
  TickManager.syncTimestamp(START + 10 * MINUTE);
  clock.checkUserItemView(CLOCK);
  // The first clock ends about 30 minutes after the start. The second, used at minute 10, adds 30
  // to that end and not to the current time, which makes 60. Rounding hides the seconds spent on
  // the window.
  expect(Math.round(((end() ?? 0) - START) / MINUTE)).toBe(60);
  PlayerManager.instance?.userResData.setResourceByType(ResourceType.Power, 50);
  PlayerManager.instance?.userResData.minusResource(ResourceType.Power, 3);
  // The first check of the timer comes 10 seconds after the last start, so 12 seconds are enough
  // to reach the checks that follow each second.
  await stage.seconds(12);
  TickManager.syncTimestamp(START + 61 * MINUTE);
  await stage.seconds(2);
  // The report has the 3 energy spent while the clock ran and the sum of both durations, 2 × 1800
  // seconds.
  expect([free(), reports]).toEqual([[false, false], [{ use_power: 3, last_time: 3600 }]]);
});

// In both cases the player never sees the window, but its close callback must still run, or the
// used sand clock would not start.
test.each([
  { window: 'cannot open', forgets: true },
  { window: 'was closed before it opened', forgets: false },
])('starts a sand clock whose window $window', async ({ forgets }) => {
  if (forgets) stage.makeUnavailable('remote/-views/sandclock/prefab/click_sand_clock_view');
  clock.checkUserItemView(CLOCK);
  if (!forgets) clock.hideView();
  await stage.seconds(1);
  expect(clock.hasSankClock).toBe(true);
});

test('shows the remaining time in the window of a running sand clock', async () => {
  PlayerManager.instance?.userData.playerData.setCDTime(START + 10 * MINUTE, 1800);
  clock.showView();
  await stage.seconds(2);
  const { text } = engine.root.find('time_label')?.getComponent(Label) ?? {};
  // Some of the 10 minutes pass while the window opens, so only the first digit of the seconds is
  // fixed.
  expect(text).toMatch(/^9分5\d秒$/);
});

test('reports the end of a sand clock that was started before a restart', async () => {
  // Ends after 5 seconds, before the first check at 10. The timer must remember that the clock was
  // running when the game started, or it would report nothing.
  PlayerManager.instance?.userData.playerData.setCDTime(START + 5, 1800);
  clock.onGameStart();
  await stage.seconds(12);
  expect(reports).toEqual([{ use_power: 0, last_time: 1800 }]);
});
