/*
 * Checks the platform classes of the mini games against small fake runtimes, without a real
 * device. A test hands an object with just the needed calls to a platform, or fills the shared
 * `runtime` and `publishing` objects, and then looks at what the platform returns or calls. Many
 * answers arrive through promises, so tests run a frame of the headless stage or await a result
 * before they check. The stage is new for each test, and the engine is reset afterwards.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { EventName, ShareType } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { connectPorts } from '#framework/host/ports';
import { Stage } from '#hosts/headless/Stage';
import type { PlatformBase } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { PaySDKManager } from '#platform/pay/PaySDKManager';
import { EnPlatform } from '#schema/pb';
import { DYPlatform } from './douyin/DYPlatform';
import { PayTYSDKAgent } from './douyin/PayTYSDKAgent';
import { publishing } from './douyin/Publisher';
import { HuaweiMiniPlatform } from './huawei/HuaweiMiniPlatform';
import type { Callbacks, MiniGame, OverlayButton } from './MiniGame';
import { OppoPlatform } from './oppo/OppoPlatform';
import { QQPlatform } from './qq/QQPlatform';
import { runtime } from './runtime';
import { VivoPlatform } from './vivo/VivoPlatform';
import { WXPlatform } from './wechat/WXPlatform';

let stage: Stage;
beforeEach(() => {
  stage = new Stage();
});
afterEach(() => {
  // The recording test replaces Date; without this line, later tests would inherit its frozen
  // clock.
  vi.useRealTimers();
  engine.reset();
});

/**
 * Builds a runtime call that succeeds with the given answer. It calls `success` before it returns
 * and ignores the other options.
 */
const yes =
  <Answer>(answer: Answer) =>
  ({ success }: Callbacks<Answer>): void =>
    success?.(answer);
/**
 * Counterpart of `yes`: the call fails at once with the given code, which imitates a refusal by
 * the player or the runtime.
 */
const no =
  (errCode: number) =>
  ({ fail }: Callbacks<never>): void =>
    fail?.({ errCode, errMsg: 'no' });

// The second row is not JSON. It must not throw, and yields no parameters.
it.each([
  ['{"inviteUid":"7"}', '7'],
  ['inviteUid=7', undefined],
])('reads the parameters of a link on Huawei from the text %s', (query, inviteUid) => {
  const launchQuery = new HuaweiMiniPlatform({ getLaunchOptionsSync: () => ({ query }) }).getLaunchQuery();
  // The raw text stays under `query` beside the parsed parameters. The first row therefore expects
  // both `query` and inviteUid '7', the second only `query`.
  expect(launchQuery).toEqual({ query, ...(inviteUid && { inviteUid }) });
});

it('continues in a runtime that has none of the calls', async () => {
  const all: PlatformBase[] = [WXPlatform, QQPlatform, DYPlatform].map((Platform) => new Platform({}));
  // Calls of a runtime are optional, so an empty object stands for the poorest one. The platforms
  // must get through the whole list without throwing.
  for (const platform of [...all, new HuaweiMiniPlatform({}), new VivoPlatform({}), new OppoPlatform({})]) {
    platform.init();
    platform.isVibrateEnabled = true;
    platform.vibrate(0);
    platform.copyToClipboard('x');
    platform.share({ title: 'a', imageUrl: 'b', query: 'c=1' }, ShareType.INVITE);
    platform.addDesktop();
    platform.stopRecordVideo((isLong) => expect(isLong).toBe(false));
    platform.requestSubscribe(
      ['a'],
      () => expect.fail('nobody was asked'),
      () => undefined,
    );
    expect(platform.getLaunchQuery()).toEqual({});
    platform.exitGame();
    platform.restartGame();
    // Login is the exception: it has to reject, so that a caller is not left waiting for a login
    // that cannot happen.
    await expect(platform.login(new Node('button'))).rejects.toThrow();
  }
});

it('creates the platform of the runtime', () => {
  // The port's platform name decides which class is created, while the launch options come from
  // the shared `runtime`. Both are therefore set before the setup.
  runtime.game = { getLaunchOptionsSync: () => ({ query: { inviteUid: '7' }, scene: 1023 }) };
  connectPorts({ runtime: { platform: 'BYTEDANCE_MINI_GAME', isNative: false, isMiniGame: true } });
  PlatformManager.instance.setup();
  const { platform } = PlatformManager.instance;
  expect([platform?.pbPlatformType(), platform?.getLaunchQuery().inviteUid]).toEqual([
    EnPlatform.PLATFORM_TT_MINI,
    '7',
  ]);
});

it('returns a Douyin player at once, and adds the name when the player allows it', async () => {
  publishing.sdk = {
    login: async () => ({ userToken: 't', nickName: '' }),
    getUserInfo: async () => ({ nickName: 'Mei' }),
  };
  // The empty `authSetting` means that the player has not decided yet, so the platform has to call
  // `authorize` before it reads the name.
  const authorize = vi.fn(yes(undefined));
  const player = await new DYPlatform({ getSetting: yes({ authSetting: {} }), authorize }).login();
  expect(player).toEqual({ userToken: 't', nickName: '' });
  // The name is written later into the same object that the login returned, so the check polls
  // that object instead of awaiting a second result.
  await vi.waitFor(() => expect(player.nickName).toBe('Mei'));
  expect(authorize).toHaveBeenCalledWith(expect.objectContaining({ scope: 'scope.userInfo' }));
});

it("returns Douyin's launch options with the publisher's query", () => {
  const options = { query: { a: '1' }, scene: '023040', launch_from: 'homepage', location: 'sidebar_card' };
  publishing.sdk = { getLaunchOptionsSync: () => ({ query: { card_id: '155' } }) };
  const platform = new DYPlatform({ getLaunchOptionsSync: () => options });
  // The publisher's query replaces the runtime's query as a whole: `a` is gone, while the scene
  // and the source fields stay.
  expect(platform.getLaunchOptions()).toEqual({ ...options, query: { card_id: '155' } });
});

it('reports that a player has opened the game from the side bar of Douyin', async () => {
  // The listener is registered while the Douyin module loads. The modules are therefore loaded
  // afresh, and the fake runtime is in place before that import.
  vi.resetModules();
  const show = vi.fn<NonNullable<MiniGame['onShow']>>();
  const game = { onShow: show, getLaunchOptionsSync: () => ({ scene: '021036' }) };
  Object.assign((await import('./runtime')).runtime, { game });
  const douyin = await import('./douyin/DYPlatform');
  const source = { launch_from: 'homepage', location: 'sidebar_card' };
  // Plays the event before a platform object exists. The source has to be remembered until
  // `getLaunchOptions` merges it with the scene.
  for (const [listener] of show.mock.calls) listener(source);
  expect(new douyin.DYPlatform().getLaunchOptions()).toEqual({ scene: '021036', ...source });
});

it.each([WXPlatform, QQPlatform, DYPlatform, HuaweiMiniPlatform, VivoPlatform, OppoPlatform])(
  '%o: writes the save before the game ends or restarts',
  (Platform) => {
    const calls: string[] = [];
    const end = () => void calls.push('end');
    // The spy returns true, because `push` gives the new length of the list.
    vi.spyOn(PlayerManager, 'synchronizeUserData').mockImplementation(() => calls.push('save') > 0);
    // The runtimes end a game through different calls, so one function is offered under three
    // names and each platform picks its own.
    const platform = new Platform({ exitMiniProgram: end, restartMiniProgram: end, exitApplication: end });
    platform.exitGame();
    platform.restartGame();
    // The order matters: a save that came after the end might never be written.
    expect(calls).toEqual(['save', 'end', 'save', 'end']);
  },
);

it("sells on Douyin only if the publisher's library can take payments", () => {
  PlatformManager.instance.platform = new DYPlatform({});
  const till = new PaySDKManager();
  // The agent and the server's flag are set directly, so that only the publisher's `pay` can
  // change the answer below.
  Object.assign(till, { agent: new PayTYSDKAgent(), serverPayFlag: true });
  publishing.sdk = {};
  expect(till.hasPay).toBe(false);
  publishing.sdk = { pay: async () => undefined };
  expect(till.hasPay).toBe(true);
});

it("logs in with a tap on the runtime's button above the node", async () => {
  // Receives the handler that the platform passes to `onTap`, so that the test can play the
  // player's tap later.
  let tap: (answer: Readonly<Record<string, unknown>>) => void = () => undefined;
  const destroy = vi.fn();
  const createUserInfoButton = vi.fn((): OverlayButton => ({ style: {}, destroy, onTap: (hear) => (tap = hear) }));
  const runtime: MiniGame = {
    login: yes({ code: 'c' }),
    createUserInfoButton,
    getSystemInfoSync: () => ({ windowWidth: 375, windowHeight: 667 }),
  };
  const node = new Node('button');
  node.size = { width: 100, height: 50 };
  engine.root.addChild(node);
  // The expected rectangle follows from a stage of 750 by 1334 in a window of 375 by 667, which
  // halves all lengths. The node is placed by its centre, so its left edge is 375 - 50 = 325, or
  // 162.5 in the window. Its upper edge is 1309 + 25 = 1334, the top of the stage, which gives 0.
  node.position = { x: 375, y: 1309 };
  const login = new WXPlatform(runtime).login(node);
  // The button is created only after the runtime has answered with a code, so the pending promises
  // need a frame.
  await stage.frames(1);
  expect(createUserInfoButton).toHaveBeenCalledWith(
    expect.objectContaining({ style: expect.objectContaining({ left: 162.5, top: 0, width: 50, height: 25 }) }),
  );
  tap({ rawData: 'r', signature: 's', encryptedData: 'e', iv: 'i' });
  expect(await login).toMatchObject({ code: 'c', iv: 'i' });
  // The button lies above the game's own picture and would go on catching touches if it stayed.
  expect(destroy).toHaveBeenCalledOnce();
});

// Two forms of the same answer: the first is recognised by its text, the second by its `errno`
// alone.
it.each([{ errMsg: 'fail api scope is not declared in the privacy agreement' }, { errMsg: 'fail', errno: 112 }])(
  'logs that the privacy guide of WeChat lacks a call after the answer %o',
  async (error) => {
    const log = vi.fn();
    connectPorts({ log });
    let tap: (answer: Readonly<Record<string, unknown>>) => void = () => undefined;
    const platform = new WXPlatform({
      setClipboardData: ({ fail }) => fail?.(error),
      login: yes({ code: 'c' }),
      createUserInfoButton: () => ({ style: {}, destroy: () => {}, onTap: (hear) => (tap = hear) }),
    });
    // Counts only the log entries that mention the guide, so that other messages do not disturb
    // the result.
    const explanations = () => log.mock.calls.filter(([, text]) => String(text).includes('privacy guide')).length;
    expect([await platform.copyToClipboard('x'), explanations()]).toEqual([false, 1]);
    const login = platform.login(new Node('button'));
    await stage.frames(1);
    tap(error);
    await expect(login).rejects.toThrow('微信登录失败');
    // The clipboard caused the first explanation and the tap on the login button the second, so
    // both paths must recognise the answer.
    expect(explanations()).toBe(2);
  },
);

it('shows no login button if the player has left the page before the runtime answers', async () => {
  const createUserInfoButton = vi.fn((): OverlayButton => ({ style: {}, destroy: () => {}, onTap: () => {} }));
  // Holds back the answers to both logins until the loop releases them in the order of the
  // requests.
  const answers: (() => void)[] = [];
  const login: MiniGame['login'] = ({ success }) => void answers.push(() => success?.({ code: 'c' }));
  const getSystemInfoSync = () => ({ windowWidth: 375, windowHeight: 667 });
  const platform = new WXPlatform({ login, createUserInfoButton, getSystemInfoSync });
  const node = new Node('button');
  engine.root.addChild(node);
  void platform.login(node);
  platform.cleanLogin();
  void platform.login(node);
  for (const [index, answer] of answers.entries()) {
    answer();
    await stage.frames(1);
    // The index is also the expected number of buttons. Answer 0 belongs to the login that was
    // cleaned up and creates none; answer 1 belongs to the second login and creates one.
    expect(createUserInfoButton).toHaveBeenCalledTimes(index);
  }
});

it("returns the phone's system on every runtime", () => {
  const info = (platform: string) => ({ getSystemInfoSync: () => ({ windowWidth: 1, windowHeight: 1, platform }) });
  const names = [new WXPlatform(info('ios')), new DYPlatform(info('android')), new QQPlatform(info('mac'))];
  // These three get no system information at all and must still answer Android.
  const quick = [new HuaweiMiniPlatform({}), new VivoPlatform({}), new OppoPlatform({})];
  expect([...names, ...quick].map((platform) => platform.os())).toEqual([
    'iOS',
    'Android',
    'Mac',
    ...['Android', 'Android', 'Android'],
  ]);
});

it('shows the button of the game club only after it was enabled', () => {
  const club = { style: {}, show: vi.fn(), hide: vi.fn(), destroy: vi.fn(), onTap: vi.fn() };
  const platform = new WXPlatform({ createGameClubButton: () => club });
  const node = new Node('club');
  expect([platform.createGameClubBtn(node), platform.createGameClubBtn(node)]).toEqual([true, true]);
  // One `hide` after two calls shows that the second call for the same node did not set the button
  // up again.
  expect([club.hide.mock.calls.length, club.show.mock.calls.length]).toEqual([1, 0]);
  platform.enableGameClubBtn(node);
  expect(club.show).toHaveBeenCalledOnce();
});

it('asks for at most three message templates, and reports a permanent refusal', async () => {
  const refused = vi.fn();
  // A permanent refusal travels as an event, apart from the result callback, so it needs its own
  // listener.
  stage.entry.getManager(EventManager)?.addListener(EventName.REJECT_SUBSCRIBE, refused);
  const asked = vi.fn(yes({ a: 'accept', b: 'reject', c: 'accept' }));
  const result = vi.fn();
  new WXPlatform({ requestSubscribeMessage: asked }).requestSubscribe(['a', 'b', 'c', 'd'], result);
  await stage.frames(1);
  // Four templates were passed; the fourth is dropped before the runtime is asked.
  expect(asked.mock.calls[0]?.[0]).toMatchObject({ tmplIds: ['a', 'b', 'c'] });
  expect([...(result.mock.calls[0]?.[0] ?? [])]).toEqual([
    ['a', true],
    ['b', false],
    ['c', true],
  ]);
  new WXPlatform({ requestSubscribeMessage: no(20004) }).requestSubscribe(['a'], result);
  await stage.frames(1);
  // The result callback stays at one call, from the first request. The refusal with 20004 leads
  // only to the event.
  expect([result.mock.calls.length, refused.mock.calls.length]).toEqual([1, 1]);
});

// Douyin's code may come in `errCode`, in `errNo` or in both. The code 21109 is translated to
// 4003, so that callers have to know only one.
it.each([{ errCode: 4003 }, { errNo: 21109 }, { errCode: 21109, errNo: 21109 }])(
  'reports a permanent refusal on Douyin with the same code for the answer %o',
  async (answer) => {
    const onFail = vi.fn();
    const platform = new DYPlatform({ requestSubscribeMessage: ({ fail }) => fail?.(answer) });
    platform.requestSubscribe(['a'], () => expect.fail('nothing was accepted'), onFail);
    await stage.frames(1);
    expect(onFail).toHaveBeenCalledExactlyOnceWith(new Map([['a', 4003]]));
  },
);

it('shares recordings of more than three seconds, each once', async () => {
  // Only Date is replaced. The test can then stretch a recording by moving the clock, while frames
  // and promises still run on real timers.
  vi.useFakeTimers({ toFake: ['Date'] });
  const on: { start: () => void; stop: (film: { videoPath: string }) => void } = { start: () => {}, stop: () => {} };
  const recorder = {
    onStart: (start: () => void) => void Object.assign(on, { start }),
    onStop: (stop: (film: { videoPath: string }) => void) => void Object.assign(on, { stop }),
    start: () => on.start(),
    stop: () => on.stop({ videoPath: 'film' }),
  };
  const platform = new DYPlatform({ getGameRecorderManager: () => recorder, shareAppMessage: yes({}) });
  platform.init();
  const answers: boolean[] = [];
  const hear = (answer: boolean) => void answers.push(answer);
  for (const seconds of [2.5, 10]) {
    platform.startRecordVideo();
    vi.setSystemTime(Date.now() + seconds * 1000);
    platform.stopRecordVideo(hear);
    for (let i = 0; i < 2; i++) {
      platform.shareVideo(hear);
      await stage.frames(1);
    }
  }
  // After 2.5 seconds, the stop and both shares answer false. After 10 seconds, the stop and the
  // first share answer true, and the second share answers false because the film has been used.
  expect(answers).toEqual([false, false, false, true, true, false]);
});
