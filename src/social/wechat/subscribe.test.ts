/*
 * Checks when players are asked to allow reminders, and when a daily reward reminder is called
 * off. A fake platform records the requests and a mocked showView counts the windows, so the tests
 * open nothing real. beforeEach builds a new stage, save and controller and hands them over in
 * module variables. Each case then prepares the save, calls the controller and compares what was
 * recorded.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables } from '#data/testing/testTables';
import { GamePreferenceKey } from '#framework/constants/GameConst';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { NetworkManager } from '#net/NetworkManager';
import { channelSettings } from '#platform/channelSettings';
import { PlatformManager } from '#platform/PlatformManager';
import { WebPlatform } from '#platform/WebPlatform';
import type { NcWxSubscribeMessage } from '#schema/pb';
import { REMINDERS, type ReminderKind, WECHAT_REMINDERS } from '../reminders/kinds';
import { SubscribeViewController } from './SubscribeViewController';

/** Noon in UTC+8, in milliseconds. */
const NOON = Date.UTC(2026, 0, 5, 4);
const { powerRemind, boxRemind, giftRemind } = REMINDERS;

class WithReminders extends WebPlatform {
  readonly asked: (readonly string[])[] = [];

  override enableSubscribe(): boolean {
    return true;
  }

  override requestSubscribe(ids: readonly string[]): void {
    this.asked.push(ids);
  }
}

let stage: Stage;
let platform: WithReminders;
let reminders: SubscribeViewController;
let save: NonNullable<typeof PlayerManager.instance>['userData'];
const showView = vi.fn();

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  // syncTimestamp takes seconds, while NOON is in milliseconds.
  TickManager.syncTimestamp(NOON / 1000);
  stage.entry.addManager(PlayerManager);
  save = PlayerManager.instance?.userData ?? expect.fail('No save');
  platform = new WithReminders();
  PlatformManager.instance.platform = platform;
  // Each template id is the name of its kind, so recorded requests can be compared with plain
  // names such as 'boxRemind'.
  channelSettings.reminderTemplates = Object.fromEntries(WECHAT_REMINDERS.map((kind) => [kind, kind]));
  PrefUtils.prefCache.clear();
  reminders = stage.controller(SubscribeViewController);
  // The mock is shared by all cases, so calls counted in an earlier one must be cleared.
  showView.mockClear();
  reminders.showView = showView;
});

test.each([
  ['does not ask new players', { level: 5 }, [], 0],
  ['asks players from level 6, and opens the window', { level: 6 }, [['powerRemind', 'boxRemind']], 1],
  ['asks without the window after the third window of a day', { level: 6, left: 0 }, [['powerRemind', 'boxRemind']], 0],
  ['asks without the window if the player has the reward', { level: 6, paid: true }, [['powerRemind', 'boxRemind']], 0],
  ['asks only for missing kinds', { level: 6, has: [powerRemind] }, [['boxRemind']], 1],
  ['does nothing if no kind is missing', { level: 6, has: [powerRemind, boxRemind] }, [], 0],
])('%s', (_what, { level, left = 3, paid = false, has = [] }: Player, asked, windows) => {
  save.playerData.level = level;
  // The list is copied, so changes to the save can't reach the test table.
  Object.assign(save.subscribeData, { subscribeIds: [...has], gotSubscribeReward: paid });
  PrefUtils.setInt(GamePreferenceKey.subscribePopCount, left);
  reminders.tryShowView(['powerRemind', 'boxRemind'] satisfies ReminderKind[]);
  // `asked` holds one list per request: [['boxRemind']] is one request for one kind, and [] means
  // no request.
  expect([platform.asked, showView.mock.calls.length]).toEqual([asked, windows]);
  // A window uses up one of the day's three: 3 becomes 2 when it opens, and 0 stays 0 when it
  // doesn't.
  expect(PrefUtils.getInt(GamePreferenceKey.subscribePopCount)).toBe(left - windows);
});

interface Player {
  readonly level: number;
  readonly left?: number;
  readonly paid?: boolean;
  readonly has?: readonly number[];
}

test.each([
  ['11:54', -6, 0],
  ['11:57', -3, 1],
  ['12:01', 1, 0],
])('at %s, %i minutes from noon, cancels %i reminders for the daily reward', async (_time, minutes, calledOff) => {
  const sent: object[] = [];
  // Records the messages, then fails the request. A cancelled reminder must leave the save even
  // so, as the last check shows.
  vi.spyOn(NetworkManager.session, 'POST').mockImplementation((_id, message) => {
    sent.push(...((message as NcWxSubscribeMessage | undefined)?.list ?? []));
    return { sendAsync: () => Promise.reject(new Error('No server here')) } as never;
  });
  const offset = new Date(NOON).getTimezoneOffset();
  // getTimezoneOffset is UTC minus local time in minutes, so this is the moment when the device's
  // clock shows 12:00. In UTC+8 the offset is -480, which gives 04:00 UTC, the same as NOON.
  const local = Date.UTC(2026, 0, 5, 12) + offset * 60_000;
  stage.host.clock.forward(local - stage.host.clock.now() + minutes * 60_000);
  save.subscribeData.subscribeIds = [giftRemind];
  Object.assign(reminders.recordOf('giftRemind') ?? {}, { sendMax: 3 });
  reminders.onAppEnterForeground();
  await stage.seconds(1.5);
  expect(sent).toHaveLength(calledOff);
  if (calledOff) expect(sent[0]).toMatchObject({ messageType: giftRemind, remindTime: 0, isWxSubscribe: false });
  expect(save.subscribeData.subscribeIds).toEqual(calledOff ? [] : [giftRemind]);
});
