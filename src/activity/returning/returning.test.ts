/*
 * Plays the welcome gifts on a headless stage, from the player's return to the end of the round.
 * Each test starts with a new stage, save tables and a fixed clock; `comeBack` then sets the level
 * and the last login and runs the login count that starts a round. The second test moves the clock
 * forward by hand, because claims depend on the calendar day, and waits on the stage for windows
 * to open and close.
 */
import { beforeEach, expect, it } from 'vitest';
import { PackModel, PropsModel } from '#config/generated/models';
import prefabs from '#content/prefabs/remote/returning/returning_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { Button } from '#engine/components/Button';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { Stage } from '#hosts/headless/Stage';
import { OnGameStartManager } from '../day/OnGameStartManager';
import { popupByName } from '../popups/Popup';
import './register';
import { ReturningOpenType, ReturningViewController } from './ReturningViewController';
import './ReturningView';

const DAY = 86_400;
/** Unix time in seconds, at 12:00 in UTC+8. */
const NOW = 20_000 * DAY + 4 * 3600;

let stage: Stage;
let rules: ReturningViewController;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  fillTable(PackModel, []);
  // Two bundles are enough, because the tests claim only the gifts of the first two days.
  fillTable(
    PropsModel,
    ['230523', '230524'].map((id) => ({ id, itemtype1: 1, item1: String(ResourceType.Diamond), itemnum1: 10 })),
  );
  const { returning_view: page, reward_item: gift } = prefabs;
  stage.prefab('remote/returning/reward_item', gift);
  stage.prefab('remote/returning/returning_view', page);
  TickManager.syncTimestamp(NOW);
  stage.entry.addManager(PlayerManager);
  rules = stage.controller(ReturningViewController);
});

const save = () => {
  const data = PlayerManager.instance?.userData;
  if (!data) throw new Error('There is no save.');
  return data;
};

/**
 * The level and the old `loginTime` must be in the save before `loginTimeCount` runs, since
 * `tryBeginNewRound` compares both with their limits.
 */
function comeBack(away: number, level: number): void {
  save().playerData.level = level;
  save().resData.loginTime = TickManager.timestamp - away;
  new OnGameStartManager().loginTimeCount();
}

// Both limits are inclusive: exactly 7 days at level 6 start a round, while one second less or
// level 5 does not, however long the player was away.
it.each([
  ['a week away', 7 * DAY, 6, true],
  ['a second less', 7 * DAY - 1, 6, false],
  ['a new player', 30 * DAY, 5, false],
])('starts the welcome gifts only after a week away and from level 6 on: %s', (_, away, level, isWelcome) => {
  comeBack(away, level);
  expect([rules.isInitiate(), rules.canShowView()]).toEqual([isWelcome, isWelcome]);
});

it('gives one gift a day, can be closed after the claim, and ends after seven gifts', async () => {
  comeBack(10 * DAY, 20);
  // A new round takes the last login as `signinTime`, and the day of return is not counted: 10
  // days away give 10 - 1 = 9.
  expect(rules.getOffLineDays()).toBe(9);
  const popup = popupByName('ReturningTask');
  let closed = 0;
  if (popup && 'open' in popup) popup.open?.(() => closed++);
  await stage.seconds(1);
  const page = rules.getView()?.node;
  const held = save().resData.getResourceByType(ResourceType.Diamond);
  const tap = (day: number) => page?.find(`sigin_item${day}`)?.find('button')?.getComponent(Button)?.click();
  expect(page?.find('close_btn')?.active).toBe(false);
  // Only the second tap claims. Day 1 is first refused because `signinDays` is 0; then day 0 is
  // already claimed, and day 1 is next but today's gift has been taken. The result is 10 diamonds
  // and one claimed day.
  for (const day of [1, 0, 0, 1]) tap(day);
  await stage.seconds(1);
  expect([save().resData.getResourceByType(ResourceType.Diamond) - held, rules.returningData?.signinDays]).toEqual([
    10, 1,
  ]);
  expect([page?.find('close_btn')?.active, rules.canShowView()]).toEqual([true, false]);
  rules.hideView();
  await stage.seconds(1);
  expect(closed).toBe(1);

  // On the next day, the player taps the button below the gifts.
  TickManager.syncTimestamp(NOW + DAY);
  rules.showView({ type: ReturningOpenType.Entrance });
  await stage.seconds(1);
  const button = rules.getView()?.node?.find('take_btn');
  expect(button?.active).toBe(true);
  button?.getComponent(Button)?.click();
  // Checked without waiting: the claim is saved and the button hidden at once, before the reward
  // window closes.
  expect([button?.active, rules.returningData?.signinDays]).toEqual([false, 2]);

  // Skips the remaining claims by setting the count to seven. The next daily reset then finds the
  // round complete and clears `initiate`.
  Object.assign(rules.returningData ?? {}, { signinDays: 7 });
  TickManager.syncTimestamp(NOW + 2 * DAY);
  new OnGameStartManager().loginTimeCount();
  expect(rules.isInitiate()).toBe(false);
});
