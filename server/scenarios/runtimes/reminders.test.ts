/*
 * Checks how the game asks for permission to send reminders in WeChat and Douyin, and what it
 * stores and pays afterwards. `open` starts a page whose platform answers each request from a
 * table and logs the requested ids. The tests then tap through the controllers, wait until the
 * remaining reminders shrink, and compare diamonds and saved state. The WeChat test goes on to
 * leave and re-enter the game, and reads the planned reminder from the server's account.
 */
import { expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { Callbacks } from '#hosts/mini/MiniGame';
import { WECHAT_REMINDERS } from '#social/reminders/kinds';
import { eventually } from '../../testing/eventually';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { preparePurchases } from '../preparePurchases';
import { yes } from './answers';
import { miniGame } from './machines';

const { Diamond, Power } = ResourceType;
const NEVER_AGAIN = 4003;
const world = freshServer(undefined, { trustChannels: true });
type Answer = 'accept' | 'reject' | number;

/**
 * Opens the game in a runtime with reminders. `answers` are the player's choices by name of the reminder, "accept" by
 * default.
 */
async function open(name: 'wechat' | 'douyin', answers: Readonly<Record<string, Answer>> = {}) {
  // One entry for each request, so the tests can check how the reminders were grouped, and in
  // which order.
  const asked: string[][] = [];
  const requestSubscribeMessage = ({
    tmplIds,
    success,
    fail,
  }: { readonly tmplIds: readonly string[] } & Callbacks<Readonly<Record<string, string>>>) => {
    asked.push([...tmplIds]);
    const told = tmplIds.map((id) => [id, answers[id] ?? 'accept'] as const);
    // One numeric answer makes the whole request fail with that code, even if other ids in it were
    // accepted. With 4003 for `activityOpenNotice`, a request for it calls `fail` with errCode
    // 4003, while a request for `powerRemind` alone succeeds with 'accept'.
    const refusal = told.find(([, answer]) => typeof answer === 'number')?.[1];
    if (typeof refusal === 'number') fail?.({ errCode: refusal });
    else success?.(Object.fromEntries(told.map(([id, answer]) => [id, String(answer)])));
  };
  const calls = { login: yes({ code: 'a player' }), requestSubscribeMessage };
  const publisher = { login: async () => ({ userToken: 'a player' }) };
  // Each template id equals the name of its reminder. That is why `answers` can be looked up by
  // `tmplIds`, and why `asked` contains names.
  const settings = { reminderTemplates: Object.fromEntries(WECHAT_REMINDERS.map((kind) => [kind, kind])) };
  const page = await world.openPage(undefined, miniGame(name, { calls, publisher, settings }));
  await preparePurchases(page);
  const { TimerManager } = await import('#framework/time/TimerManager');
  page.game.Entry.instance?.addManager(TimerManager).setupTimer();
  return { page, asked };
}

/**
 * Reads the server's record, not the page's. It is undefined while the account or the reminder
 * does not exist there, so callers use `?.` and mostly wait with `eventually`.
 */
const counted = ({ uid }: GamePage, type: number) =>
  world.server.accounts.find(uid)?.runtime.reminders.find(({ messageType }) => messageType === type);

test('asks for all WeChat reminders in two steps and grants the reward once', async () => {
  const { page, asked } = await open('wechat');
  const { SubscribeViewController } = await import('#social/wechat/SubscribeViewController');
  const reminders = new SubscribeViewController();
  reminders.init();
  const before = page.amount(Diamond);
  for (let tap = 1; tap <= 2; tap++) {
    reminders.requestWxSubscribe(reminders.getRemainKeys());
    reminders.claimReward();
    // Six reminders in groups of three: 3 are left after the first tap, and 0 after the second.
    await eventually(() => expect(reminders.getRemainKeys()).toHaveLength(6 - 3 * tap));
  }
  expect(asked.map(({ length }) => length)).toEqual([3, 3]);
  // With the two claims in the loop, this makes five, yet the total must stay at 50.
  for (let i = 0; i < 3; i++) reminders.claimReward();
  expect([page.amount(Diamond) - before, reminders.haveReward]).toEqual([50, true]);

  // If energy is missing when the player leaves, the game plans a reminder for the time at which the energy is full.
  // The reminder is cancelled when the player returns.
  reminders.gameStart();
  // Wait for the quota before leaving, because the reminder planned below relies on it.
  await eventually(() => expect(reminders.recordOf('powerRemind')?.hasQuota).toBe(true));
  page.save.userResData.minusResource(Power, 10);
  page.hide();
  reminders.onAppEnterBackground();
  await eventually(() => expect(counted(page, 1)?.remindTime).toBeGreaterThan(world.server.world.clock.now()));
  // Planning a reminder does not use up the quota.
  expect(counted(page, 1)?.remainCount).toBe(1);
  page.show();
  reminders.onAppEnterForeground();
  await eventually(() => expect(counted(page, 1)?.remindTime).toBe(0));
});

test('asks for Douyin reminders one by one, and counts a permanent refusal as an answer', async () => {
  const { page, asked } = await open('douyin', { activityOpenNotice: NEVER_AGAIN });
  const { DySubscribeViewController } = await import('#social/douyin/DySubscribeViewController');
  const reminders = new DySubscribeViewController();
  reminders.init();
  const before = page.amount(Diamond);
  for (let tap = 0; tap < 3; tap++) {
    const left = reminders.getRemainKeys();
    reminders.requestWxSubscribe(left.slice(0, 1));
    // The next tap reads the remaining list again, so it must not start before this answer has
    // been taken out.
    await eventually(() => expect(reminders.getRemainKeys()).toHaveLength(left.length - 1));
  }
  expect(asked).toEqual([['powerRemind'], ['activityOpenNotice'], ['versionNotice']]);
  const { subscribeIds, longTimeSubscribeIds, alwaysCancelSubscribeIds } = page.save.userData.subscribeData;
  // The answers were accept, 4003, accept for ids 1, 4 and 6. The refused id 4 is kept in a list
  // of its own, and of the accepted ones only 1 is also stored as long-term.
  expect([subscribeIds, longTimeSubscribeIds, alwaysCancelSubscribeIds]).toEqual([[1, 6], [1], [4]]);
  // The refusal does not block the reward, and the second claim adds nothing to the 10 diamonds.
  for (let i = 0; i < 2; i++) reminders.claimReward();
  expect(page.amount(Diamond) - before).toBe(10);
});
