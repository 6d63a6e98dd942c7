/*
 * Feeds launch options through a fake mini game runtime into the WeChat or Douyin platform and
 * `AppRouter`, then checks what the launch sets off. `start` supplies the options of the first
 * launch, and `show` replays a later resume through the callbacks that the platform registered
 * with `onShow`. Results are read from `events`, from spies and from the shared `lastLaunch`.
 * Spies and flags must be set before `start`, because the tests expect its effects as soon as it
 * returns.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { eventTracked } from '#framework/hooks/trackEvent';
import { Stage } from '#hosts/headless/Stage';
import { DYPlatform } from '#hosts/mini/douyin/DYPlatform';
import type { MiniGame } from '#hosts/mini/MiniGame';
import { WXPlatform } from '#hosts/mini/wechat/WXPlatform';
import { NetworkManager } from '#net/NetworkManager';
import { SocketLoginTask } from '#net/SocketLoginTask';
import { channelSettings } from '#platform/channelSettings';
import type { LaunchOptions } from '#platform/LaunchOptions';
import { PlatformManager } from '#platform/PlatformManager';
import type { NcDiversionMessage } from '#schema/pb';
import { lastLaunch } from '../douyin/entries';
import '../wechat/referrals';
import { AppRouter } from './AppRouter';

let stage: Stage;
let events: string[];
let listeners: ((options: LaunchOptions) => void)[];
/**
 * Does nothing before `start`, because the platform registers its callbacks there. It reads
 * `listeners` at the time of the call, so it uses the array of the current test.
 */
const show = (options: LaunchOptions) => {
  for (const listener of listeners) listener(options);
};

beforeEach(() => {
  stage = new Stage();
  [events, listeners] = [[], []];
  eventTracked.attach('test', (name) => void events.push(name));
  Object.assign(channelSettings, { otherGameAppId: 'game', dramaAppId: 'drama' });
});

function start(Platform: typeof WXPlatform | typeof DYPlatform, launch: LaunchOptions = {}): void {
  const runtime: MiniGame = { getLaunchOptionsSync: () => launch, onShow: (hear) => void listeners.push(hear) };
  PlatformManager.instance.platform = new Platform(runtime);
  AppRouter.warmUp();
}

/**
 * Gives undefined for each other controller name, so a card that opens the wrong window leaves
 * `showView` at zero calls.
 */
function mockController(name: string, methods: object): void {
  vi.spyOn(Entry, 'getController').mockImplementation(
    (asked: unknown) => (asked === name ? methods : undefined) as never,
  );
}

test('calls all callbacks in order when the game is resumed', () => {
  const heard: string[] = [];
  AppRouter.listenMiniWechatShow(() => expect.fail('must not prevent other callbacks'));
  AppRouter.listenMiniWechatShow(() => void heard.push('payment'));
  start(WXPlatform, { query: { recordId: '1' } });
  stage.entry.getManager(EventManager)?.addListener(EventName.ON_SHOW_CALL, () => heard.push('event'));
  // The launch itself must not reach these callbacks, although its options have a query. Only the
  // two calls of `show` do, even the one with an empty query, which gives two entries each.
  expect(heard).toEqual([]);
  show({ query: { recordId: '2', inviteUid: '7' } });
  show({ query: {} });
  expect(heard).toEqual(['payment', 'event', 'payment', 'event']);
});

// Each row passes uid 7, but only the message for the other game contains it, as 'game:7'. For the
// drama app `diversionUid` is empty, which gives 'drama:', and only a new player causes that
// message.
test.each([
  [
    'a new player from the drama app',
    'drama',
    'dramabind',
    true,
    ['new_from_shortvideo', 'all_from_shortvideo'],
    ['drama:'],
  ],
  ['a known player from the drama app', 'drama', 'dramabind', false, ['all_from_shortvideo'], []],
  ['a player of the other game', 'game', 'go=vorlindobind', false, ['vorlindo_bind'], ['game:7']],
  ['the other game with the action of the drama app', 'game', 'dramabind', true, [], []],
  ['an unknown app', 'else', 'dramabind', true, [], []],
  ['an app without a name', '', 'dramabind', true, [], []],
])('%s', (_who, appId, action, isNew, reports, messages) => {
  SocketLoginTask.isNew = isNew;
  const sent: string[] = [];
  vi.spyOn(NetworkManager.session, 'POST').mockImplementation((_id, message) => {
    const { diversionAppId, diversionUid } = message as NcDiversionMessage;
    sent.push(`${diversionAppId}:${diversionUid}`);
    // Fails after the message was recorded. A caller that sends the request must handle the
    // rejection, because Vitest reports unhandled ones as errors.
    return { sendAsync: () => Promise.reject(new Error('No server here')) } as never;
  });
  start(WXPlatform, { query: { action }, referrerInfo: { appId, extraData: { uid: 7 } } });
  expect([events, sent]).toEqual([reports, messages]);
});

test.each([
  ['023040', '154', 'PlusPowerViewController', true],
  ['103040', '155', 'VipRewardViewController', true],
  ['023040', '156', 'VipRewardViewController', false],
  ['1001', '154', 'PlusPowerViewController', false],
])('the card %s/%s of Douyin opens %s: %s', (scene, card_id, name, opens) => {
  const showView = vi.fn();
  mockController(name, { showView });
  start(DYPlatform, { scene, query: { card_id } });
  expect(showView).toHaveBeenCalledTimes(opens ? 1 : 0);
});

test('the side bar counts as the origin until another place is reported', () => {
  start(DYPlatform, { scene: '1', launch_from: 'homepage', location: 'sidebar_card' });
  // These options have no `location`, so the one from the launch must remain next to the new
  // `launchFrom`.
  show({ scene: '2', launch_from: 'homepage' });
  expect(lastLaunch).toEqual({ launchFrom: 'homepage', location: 'sidebar_card' });
});
