/*
 * Tests the login agents of several mini-game hosts against fake runtimes. `open` installs the
 * fake functions in the shared `runtime` and returns an initialised agent, and `login` turns the
 * agent's callback into a promise. The cases cover the credentials sent, the mapping of failures,
 * and login windows that answer late. For the late answers, the fakes collect callbacks in
 * `answers`, so that a test decides when and in which order each window replies, while fake timers
 * move the clock.
 */
import { beforeEach, expect, it, test, vi } from 'vitest';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { NetworkManager } from '#net/NetworkManager';
import type { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { type LoginResult, PlatformLoginFailResult } from '#platform/login/ILoginSDKAgent';
import { LoginSDKInfo } from '#platform/login/LoginSDKInfo';
import type { UnfinishedLogin } from '#platform/login/UnfinishedLogin';
import { LoginTOOYUESDKAgent } from '../douyin/LoginTOOYUESDKAgent';
import { publishing } from '../douyin/Publisher';
import { LoginHuaweiMiniSDKAgent } from '../huawei/LoginHuaweiMiniSDKAgent';
import type { Callbacks, MiniGame } from '../MiniGame';
import { LoginMiniOppoSDKAgent } from '../oppo/LoginMiniOppoSDKAgent';
import type { QuickGame } from '../QuickGame';
import { runtime } from '../runtime';
import { LoginMiniVivoSDKAgent } from '../vivo/LoginMiniVivoSDKAgent';
import { LoginMiniWechatSDKAgent } from '../wechat/LoginMiniWechatSDKAgent';

beforeEach(() => {
  // Drops the ports of the previous test before the silent log is connected. In the other order,
  // the log would be lost.
  resetPorts();
  connectPorts({ log: () => {} });
  NetworkManager.setupDefaultBaseURL('http://game');
});

function open(Agent: new () => ChannelLoginSDKAgent, calls: MiniGame & QuickGame): ChannelLoginSDKAgent {
  // One object serves as both `game` and `quick`, so an agent finds its function whichever of the
  // two it reads. `runtime` is shared, so each call also replaces the functions for agents opened
  // earlier.
  Object.assign(runtime, { game: calls, quick: calls });
  const agent = new Agent();
  agent.init(LoginSDKInfo.createMiniWechatLoginInfo({ appId: 'app' }));
  return agent;
}

/**
 * Resolves for failures too, so tests check `isSuccess` instead of catching. The callback's own
 * flag is spread last and wins over the one in the result.
 */
const login = (agent: ChannelLoginSDKAgent): Promise<LoginResult> =>
  new Promise((resolve) => agent.login((success, result) => resolve({ ...result, isSuccess: success })));

/**
 * Credentials of a login that returned a code but no signed data: the absent fields are sent as
 * empty texts.
 */
const code = { authCode: 'c', authSign: '', authRawData: '', authEncryptedData: '', authIv: '', appid: 'app' };

// The last row is not JSON. Such a stored text must add nothing and must not stop the login.
test.each([
  ['{"query":{},"referrerInfo":{"appId":"b"}}', { referrer: '{"appId":"b"}' }],
  ['{"query":{"act":"1"}}', { query: '{"act":"1"}' }],
  ['no record', {}],
])("WeChat's login sends how the player opened the game: %s", async (stored, told) => {
  const agent = open(LoginMiniWechatSDKAgent, {
    getStorageSync: () => stored,
    login: ({ success }) => success?.({ code: 'c' }),
  });
  const result = await login(agent);
  expect(agent.socketLoginParameters(result).data).toEqual({ ...code, ...told });
  // The login itself returned no `iv`. Adding one here shows that signed data obtained later
  // reaches the request.
  expect(agent.serverLoginRequest({ ...result, iv: 'i' }).rawData).toMatchObject({ ...code, ...told, authIv: 'i' });
});

it('sends the large picture of a Huawei player, and allows a retry after a closed login window', async () => {
  // Has both pictures, so that the test proves which one wins, and no level, which must become 0
  // in one message and "0" in the other.
  const player = { displayName: 'Mei', playerId: '7', imageUri: 'small', hiResImageUri: 'large', gameAuthSign: 's' };
  const agent = open(LoginHuaweiMiniSDKAgent, { gameLoginWithReal: ({ success }) => success?.(player) });
  const result = await login(agent);
  const known = { playerId: '7', playerSSign: 's', avatarUrl: 'large' };
  expect(agent.socketLoginParameters(result).data).toMatchObject({ ...known, nickname: 'Mei', playerLevel: 0 });
  expect(agent.serverLoginRequest(result).rawData).toMatchObject({ ...known, nickName: 'Mei', playerLevel: '0' });

  // `fail` takes the message first and the code second. 7004 is one of the retry codes; 1, used
  // below, is not, so its message comes through.
  const turnedBack = open(LoginHuaweiMiniSDKAgent, { gameLoginWithReal: ({ fail }) => fail?.('closed', 7004) });
  expect(await login(turnedBack)).toEqual({ isSuccess: false, error: PlatformLoginFailResult.RETRY, code: '7004' });
  const broken = open(LoginHuaweiMiniSDKAgent, { gameLoginWithReal: ({ fail }) => fail?.('no net', 1) });
  expect(await login(broken)).toEqual({ isSuccess: false, error: 'no net', code: '1' });
});

test.each([LoginMiniVivoSDKAgent, LoginMiniOppoSDKAgent])('%o sends the token of the last login', async (Agent) => {
  let count = 0;
  // Each login gets a new token, "t1" and then "t2", so a token kept from the first login would be
  // noticed.
  const agent = open(Agent, { login: ({ success }) => success?.({ data: { token: `t${++count}` } }) });
  expect(agent.socketLoginParameters({ isSuccess: true }).data).toEqual({ token: '' });
  await login(agent);
  expect(await login(agent)).toEqual({ isSuccess: true, code: 't2' });
  expect(agent.serverLoginRequest({ isSuccess: true }).rawData).toMatchObject({ token: 't2' });
});

test.each([LoginTOOYUESDKAgent, LoginHuaweiMiniSDKAgent, LoginMiniOppoSDKAgent])(
  '%o: the login fails if the answer does not say who the player is',
  async (Agent) => {
    publishing.sdk = { login: async () => ({ nickName: 'Mei' }) };
    // One answer fits both runtime functions: it has a name, but neither a `playerId` nor a token
    // inside `data`.
    const ask = ({ success }: Callbacks<object>) => success?.({ displayName: 'Mei', data: {} });
    expect((await login(open(Agent, { login: ask, gameLoginWithReal: ask }))).isSuccess).toBe(false);
  },
);

it('reports an OPPO login without data as a failure with a code', async () => {
  const agent = open(LoginMiniOppoSDKAgent, { login: ({ success }) => success?.({}) });
  expect(await login(agent)).toMatchObject({ isSuccess: false, code: '-1' });
});

test.each([LoginHuaweiMiniSDKAgent, LoginMiniOppoSDKAgent, LoginMiniVivoSDKAgent])(
  '%o: uses the answer of a login window that was open for longer than the timeout',
  async (Agent) => {
    vi.useFakeTimers();
    const answers: (() => void)[] = [];
    // Only stores the reply, so the window stays open until the test calls it. `playerId` serves
    // Huawei, and `data.token` serves the other two.
    const ask = ({ success }: Callbacks<object>) =>
      void answers.push(() => success?.({ playerId: 'Mei', data: { token: 'Mei' } }));
    const agent = open(Agent, { login: ask, gameLoginWithReal: ask });
    const first = login(agent);
    await vi.advanceTimersByTimeAsync(30_000);
    // After 30 seconds the login has failed for its caller, but the error carries `completed`,
    // which tells when the window is answered after all.
    const { isSuccess, error } = await first;
    const completed = vi.fn();
    void (error as UnfinishedLogin).completed.then(completed);
    await vi.advanceTimersByTimeAsync(10_000);
    // At 40 seconds the window is still unanswered, so `completed` must not have fired.
    expect([isSuccess, completed.mock.calls.length]).toEqual([false, 0]);
    answers[0]?.();
    await vi.advanceTimersByTimeAsync(0);
    const second = await login(agent);
    // `answers` still has length 1: the second login took the late answer and opened no window of
    // its own.
    expect([completed.mock.calls.length, second.isSuccess, answers.length]).toEqual([1, true, 1]);
    expect(Object.values(agent.socketLoginParameters(second).data ?? {})).toContain('Mei');
    vi.useRealTimers();
  },
);

test.each([
  ['before the answer of the second one', [0, 1]],
  ['after the answer of the second one', [1, 0]],
])('opens a new login window if the late answer of the first one came %s', async (_when, order) => {
  vi.useFakeTimers();
  const answers: (() => void)[] = [];
  const ask = ({ success }: Callbacks<object>) => {
    // Numbered by the windows opened so far, so a token tells which window it came from.
    const token = `window ${answers.length}`;
    answers.push(() => success?.({ data: { token } }));
  };
  const agent = open(LoginMiniVivoSDKAgent, { login: ask });
  void login(agent);
  await vi.advanceTimersByTimeAsync(30_000);
  const second = login(agent);
  // Lets the promises settle after each answer, so that the two replies are handled strictly in
  // the given order.
  for (const window of order) {
    answers[window]?.();
    await vi.advanceTimersByTimeAsync(0);
  }
  const third = login(agent);
  answers[2]?.();
  // The late "window 0" must reach neither login. If it were kept for the third one, no third
  // window would open and "window 2" could not appear.
  expect([(await second).code, (await third).code]).toEqual(['window 1', 'window 2']);
  vi.useRealTimers();
});

test.each([
  LoginMiniWechatSDKAgent,
  LoginTOOYUESDKAgent,
  LoginHuaweiMiniSDKAgent,
  LoginMiniOppoSDKAgent,
  LoginMiniVivoSDKAgent,
])('%o: a login without an answer fails after half a minute at most', async (Agent) => {
  vi.useFakeTimers();
  publishing.sdk = { login: () => new Promise(() => {}) };
  const heard = vi.fn();
  // These functions call neither `success` nor `fail`, so only a timeout can end the login.
  open(Agent, { login: () => {}, gameLoginWithReal: () => {} }).login(heard);
  await vi.advanceTimersByTimeAsync(30_000);
  // 30 seconds is the upper limit for all five agents. Silent logins may give up sooner, as
  // `limitSilentLogin` does after 15.
  expect(heard.mock.lastCall).toEqual([false, expect.objectContaining({ error: expect.any(Error) })]);
  vi.useRealTimers();
});
