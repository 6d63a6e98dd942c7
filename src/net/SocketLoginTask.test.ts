/*
 * Runs the login task against a fake server, a clock that the tests move by hand, and window stubs
 * that record what the player sees. `beforeEach` rebuilds this environment, and `logIn` starts a
 * task and returns while it may still be waiting. A test then answers messages, sends states,
 * drops the connection or forwards the clock, and flushes promises after each step so that the
 * game can react. Refusals are queued before the attempts that they answer, so their order and
 * number decide the path of a login. The results are read from the outcome, the joins and rejoins
 * at the server, the messages and the stored data.
 */
import { create } from '@bufbuild/protobuf';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { UserDataModel } from '#data/UserDataModel';
import { Context } from '#framework/async/Context';
import { GameSynchronizeKey } from '#framework/constants/GameConst';
import { UserType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { connectPorts, ports, resetPorts } from '#framework/host/ports';
import { ManualClock } from '#hosts/headless/HeadlessHost';
import { TipsType } from '#platform/front/TipsType';
import { type NativeApp, native } from '#platform/nativeApp';
import { PlatformManager } from '#platform/PlatformManager';
import { device } from '#platform/page';
import { SDKManager } from '#platform/SDKManager';
import { WorkManager } from '#platform/WorkManager';
import { EnErrorCode } from '#schema/apiMsg';
import * as pb from '#schema/pb';
import { isTicketOf, readTicket } from './joinTicket';
import { NetworkManager } from './NetworkManager';
import { services } from './ports';
import { Socket } from './Socket';
import { SocketConfig } from './SocketConfig';
import { SocketLoginTask } from './SocketLoginTask';
import type { SocketTipsOptions } from './SocketTipsViewController';
import { FakeServer, Refusal } from './testing/FakeServer';
import { flushPromises } from './testing/flushPromises';

const SAVE = GameSynchronizeKey.UserDataKey;
/**
 * Storage key of the data for a reconnect. Tests write it to simulate a session left by an earlier
 * start, and clear it to force a join instead of a rejoin.
 */
const RECORD = 'com.socket.colysues.reconnect.info';

let server: FakeServer;
let clock: ManualClock;
/**
 * What the player has been shown, in order. For the connection window this is the body text, for
 * the login windows the first argument of `showView`.
 */
let shown: unknown[];
/**
 * Confirms the latest message of the connection window. Does nothing until the first message of a
 * test.
 */
let press: () => void;
/**
 * Closes the latest message of the connection window. It is assigned when a message appears, so
 * call it only after one.
 */
let close: () => void;

beforeEach(() => {
  resetPorts();
  device.page = undefined;
  PrefUtils.prefCache.clear();
  clock = new ManualClock();
  connectPorts({ clock, log: () => {} });
  server = new FakeServer();
  services.createRoomClient = server.createClient;
  shown = [];
  press = () => {};
  const controllers: Record<string, unknown> = {
    SocketTipsViewController: {
      showViewWith({ body, sureButtonCallback, closeCallback }: SocketTipsOptions) {
        shown.push(body);
        // Reads the callback of this message, so a later message replaces what `press` and `close`
        // do.
        press = () => sureButtonCallback?.();
        close = () => closeCallback?.();
      },
      // Continues at once, so that code which waits for the window to close is not held up in a
      // test.
      hideView: (then?: () => void) => then?.(),
    },
    LoginTipsViewController: { showView: (tip: unknown) => shown.push(tip) },
    LoginBanPromptViewController: { showView: (text: unknown) => shown.push(text) },
  };
  vi.spyOn(Entry, 'getController').mockImplementation((name: unknown) => controllers[String(name)] as never);
  // Contains what a normal login needs. `Socket.end` also calls `synchronizeUserData` and
  // `stopSaving`, so tests in which the game ends have to add these two.
  services.save = {
    queryLatestUserData: vi.fn(() => Promise.resolve()),
    sync: () => {},
    latestUserData: create(pb.NsUserDataSchema, { data: { playerData: { watchedStory: true } } }),
    updateUserDataState: () => {},
  } as never;
  NetworkManager.setupDefaultBaseURL('http://game/ormel/api/msg');
  // The fields of `Socket` are static and outlive a test. From the second test on, this call shuts
  // the previous connection down, and it resets `isOver`, which a test that ended the game leaves
  // at true.
  Socket.setup(new SocketConfig('ws://game'));
  new WorkManager().initSDK();
});

/** Creates a local save of a player who has an account. */
function storePlayer(player: Partial<UserDataModel['playerData']> = {}): void {
  const save = new UserDataModel();
  const account = { userId: '7', userToken: 'secret', version: 12, userType: UserType.Wechat };
  // `player` comes last and wins over the defaults. For example, `storePlayer({ userToken: 'old'
  // })` stores uid 7 with the token "old", still as a WeChat player.
  Object.assign(save.playerData, account, player);
  save.synchronize();
}

/**
 * Makes the game believe that it runs in a browser page. The caller supplies `runExclusively`, and
 * so decides what happens just before the exclusive part of the login, such as a write by another
 * page.
 */
function openInBrowser(runExclusively: NonNullable<typeof device.page>['runExclusively']): void {
  const nothing = () => {};
  device.page = {
    os: '',
    address: '',
    query: {},
    copy: async () => {},
    open: nothing,
    reload: nothing,
    runExclusively,
  };
}

/**
 * Starts a login and lets the pending promises run, without moving the clock. The outcome is
 * "waits" until the task reports its end, then true or the error of the task. Keep the returned
 * object if the login may finish later, because destructuring copies the outcome of this moment.
 */
async function logIn(): Promise<{ outcome: unknown; context: Context }> {
  const task = new SocketLoginTask();
  const login = { outcome: 'waits' as unknown, context: new Context() };
  task.context = login.context;
  task.run((_task, success) => {
    login.outcome = success || task.error;
  });
  await flushPromises();
  return login;
}

/**
 * The kinds of joins that have reached the server, including refused ones. Type 2 is a join
 * without a known account, and type 1 a join with a ticket for the stored account. Rejoins are
 * counted separately in `server.rejoins`.
 */
const typesOfJoins = (): unknown[] => server.joins.map(({ options }) => options.type);

test('logs a new player in as a guest, and sends later requests through the server room', async () => {
  const rank = (activityType: number, rankPlace: number) => ({
    activityType,
    rankType: 0,
    rank: rankPlace,
    sRecordId: '',
    propsId: '',
    score: 0,
  });
  const { ACTIVITY_TYPE_BUTTERFLY, ACTIVITY_TYPE_BINGO, ACTIVITY_TYPE_CANDY } = pb.EnActivityType;
  // The channel data is deliberately no JSON, and the login has to succeed anyway. The four ranks
  // are mixed, so that the test can tell whether they are sorted by activity.
  server.state = {
    player: {
      userInfo: { uid: '7', token: 'secret', isNew: true, channelData: 'not json' },
      rankSettleRecordList: [
        rank(ACTIVITY_TYPE_BUTTERFLY, 1),
        rank(ACTIVITY_TYPE_BINGO, 2),
        rank(ACTIVITY_TYPE_BUTTERFLY, 3),
        rank(ACTIVITY_TYPE_CANDY, 4),
      ],
    },
  };
  const { outcome, context } = await logIn();
  expect(outcome).toBe(true);
  expect(typesOfJoins()).toEqual([2]);
  expect(NetworkManager.session.socketProxy).toBe(true);
  const read = (key: string): unknown => context.retrieveDataFromEnvironment(key);
  expect(read('UserType')).toBe(UserType.Guest);
  expect(read('IsNewUserId')).toBe(true);
  expect(read('UserWatchStory')).toBe(true);
  // The records of one activity keep their order: of the places 1, 2, 3 and 4, the butterfly
  // activity gets 1 and 3.
  expect(read('ButtlyBalanceData')).toMatchObject([{ rank: 1 }, { rank: 3 }]);
  expect(read('BingoBalanceData')).toMatchObject([{ rank: 2 }]);
  // The key has to be absent, not merely hold an empty list. The fourth record, of the candy
  // activity, must not create it either.
  expect(context.environmentKeys).not.toContain('PetBalanceData');
});

test('reconnects at the next start, and logs in with the stored token if the session is gone', async () => {
  await logIn();
  storePlayer();
  // Simulates a restart of the game: the session object is new, but the stored data survive.
  Socket.setup(new SocketConfig('ws://game'));
  // Answers the rejoin, which comes first because the first login has stored session data. The
  // join after it finds the queue empty and succeeds.
  server.refusals.push(new Refusal(EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID));
  const { outcome, context } = await logIn();
  expect(outcome).toBe(true);
  expect(server.rejoins).toEqual(['room:rejoin1']);
  expect(typesOfJoins()).toEqual([2, 1]);
  expect(server.joins[1]?.ticket).toMatch(/^7\./);
  expect(context.retrieveDataFromEnvironment('IsNewUserId')).toBe(false);
  expect(context.retrieveDataFromEnvironment('UserType')).toBe(UserType.Wechat);
});

test('uses the account that another page has created in the meantime', async () => {
  openInBrowser((run) => {
    // Stores the account after the login has started, but before its exclusive part. A login that
    // had read the account earlier would join as a new guest, with type 2.
    ports.store.set('com.socket.account', '{"uid":"7","token":"secret"}');
    return run();
  });
  expect((await logIn()).outcome).toBe(true);
  expect([typesOfJoins(), server.joins[0]?.ticket]).toEqual([[1], expect.stringMatching(/^7\./)]);
});

test.each([
  ['the save and the session data', [SAVE, RECORD]],
  ['the save, the session data and one copy of the account', [SAVE, RECORD, 'com.socket.account']],
])('logs the player in with the same account if %s are damaged', async (_what, damaged) => {
  await logIn();
  // The text lacks its last brace, so it cannot be parsed. No token can be read from the session
  // data then, which is why the test expects no rejoin.
  for (const key of damaged) PrefUtils.setString(key, '{"reconnectToken":{}');
  Socket.setup(new SocketConfig('ws://game'));
  expect((await logIn()).outcome).toBe(true);
  // The first 2 belongs to the login that created the account. The 1 shows that the second login
  // still found the account in a copy that was not damaged.
  expect([typesOfJoins(), server.rejoins]).toEqual([[2, 1], []]);
  expect(server.joins[1]?.ticket).toMatch(/^7\./);
});

test('uses the token of the last login if the game was closed before it could save', async () => {
  storePlayer({ userToken: 'old' });
  server.state = { player: { userInfo: { uid: '7', token: 'new' } } };
  await logIn();
  // Without session data, the second login must join with a ticket, which reveals the token it
  // uses.
  PrefUtils.clearData(RECORD);
  Socket.setup(new SocketConfig('ws://game'));
  await logIn();
  const tickets = server.joins.map(({ ticket = '' }) => readTicket(ticket) ?? expect.fail('no ticket'));
  // The local save still contains "old" when the first login starts. The second ticket has to fit
  // "new", the token from the server's state, although the test never saves the game in between.
  expect(tickets.map((ticket) => [isTicketOf(ticket, 'old'), isTicketOf(ticket, 'new')])).toEqual([
    [true, false],
    [false, true],
  ]);
});

test.each([
  ['are invalid', '{"reconnectToken":5}', undefined],
  [
    'cannot be read by the server',
    '{"reconnectToken":"room:odd"}',
    new Refusal(EnErrorCode.CODE_COLYSEUS_APPLICATION_ERROR),
  ],
])('logs in with a new session if the session data %s', async (_what, record, refusal) => {
  storePlayer();
  PrefUtils.setString(RECORD, record);
  // With an invalid record there is no rejoin to refuse, and a queued refusal would hit the join
  // instead.
  if (refusal) server.refusals.push(refusal);
  const login = await logIn();
  expect(login.outcome).toBe(true);
  expect(typesOfJoins()).toEqual([1]);
});

test.each([
  ['gets no answer', new Refusal(0, 'no answer')],
  ['loses the connection', new Refusal(1006, '')],
])(
  'keeps the session data if the reconnect %s, because a server may know a guest only by them',
  async (_what, loss) => {
    storePlayer();
    PrefUtils.setString(RECORD, '{"reconnectToken":"room:mine"}');
    server.refusals.push(loss);
    const login = await logIn();
    press();
    await flushPromises();
    // Neither loss proves that the session is gone, so the second attempt uses the same token
    // again. A join here could cost a guest the account.
    expect([login.outcome, server.rejoins, typesOfJoins()]).toEqual([true, ['room:mine', 'room:mine'], []]);
  },
);

test.each([
  ['is empty, and then contains only events', {}, { activityList: [{ activityId: '1' }], player: {} }],
  ['has only empty records and lists', { player: { userInfo: { uid: '' } }, activityList: [] }, {}],
])('waits for the account if the first state of the server room %s', async (_what, ...states) => {
  const filled = server.state;
  // Assigns the first of the two states to the server. The second follows below over the same
  // connection, and neither contains a usable account.
  [server.state] = states as [object];
  const login = await logIn();
  server.state = states[1] as object;
  server.connection.sendState();
  await flushPromises();
  expect(login.outcome).toBe('waits');
  server.state = filled;
  server.connection.sendState();
  await flushPromises();
  // One join in total: the login has waited on its connection and has not started again.
  expect([login.outcome, server.joins.length]).toEqual([true, 1]);
  expect(login.context.retrieveDataFromEnvironment('Login')).toMatchObject({ uid: '7' });
});

test('adds the fields that the server has never set to the records in its state', async () => {
  const { player } = server.state;
  const rankSettleRecordList = [{ activityType: 1 }];
  const state = { activityList: [{ endTime: 9 }], noticeList: [{ title: '维护' }] };
  Object.assign(server, {
    state: { ...state, player: { ...player, storeCardList: [{ endTime: 9 }], rankSettleRecordList } },
  });
  const { context } = await logIn();
  // A field that the server never set arrives as undefined. The login has to fill in the default
  // of its type: an empty text, 0 or an empty list.
  expect(context.retrieveDataFromEnvironment('UserState')).toMatchObject({
    activityList: [{ activityId: '', startTime: 0, endTime: 9 }],
    noticeList: [{ title: '维护', noticeType: 0 }],
    player: {
      storeCardList: [{ cardType: 0, endTime: 9, claimDates: [] }],
      rankSettleRecordList: [{ activityType: 1, score: 0, propsId: '' }],
    },
  });
});

test.each([
  ['no state arrives', {}],
  ['the state never contains the account', { activityList: [{ activityId: '1' }], player: {} }],
])(
  'returns to the same session if the connection is lost before the account has arrived, or if %s',
  async (_what, state) => {
    const filled = server.state;
    server.state = state as object;
    const login = await logIn();
    server.connection.loseConnection();
    await flushPromises();
    expect(shown).toEqual(['游戏登录失败，请重试']);
    press();
    await flushPromises();
    // The clock counts in milliseconds, so these are 10 seconds, as long as
    // `SocketNumbers.STATE_TIMEOUT`. The state still lacks the account, so the rejoin that `press`
    // started fails and a second message appears.
    clock.forward(10_000);
    await flushPromises();
    expect([login.outcome, shown.length]).toEqual(['waits', 2]);
    server.state = filled;
    press();
    await flushPromises();
    // The token changes with each connection: the first retry uses rejoin1, the second rejoin2. A
    // single join proves that no second session was created.
    expect([login.outcome, server.joins.length, server.rejoins]).toEqual([true, 1, ['room:rejoin1', 'room:rejoin2']]);
  },
);

test('knows that the player is a guest if the first start was closed before it knew the account', async () => {
  PrefUtils.setString(RECORD, '{"reconnectToken":"room:first"}');
  await logIn();
  // No account and no save are stored here, only the session data. Such a session can only come
  // from a first start as a guest, so the type is known without asking the server.
  expect([server.rejoins, SocketLoginTask.userData?.playerData.userType]).toEqual([['room:first'], UserType.Guest]);
});

test('continues the session if the player starts again while the game is still reconnecting', async () => {
  await logIn();
  server.refusals.push(new Refusal(EnErrorCode.CODE_MATCHMAKE_EXPIRED));
  server.connection.loseConnection();
  // `Socket.reconnect` waits one second before an attempt, so the refusal is used up only after
  // this step.
  clock.forward(1000);
  await flushPromises();
  Socket.setup(new SocketConfig('ws://game'));
  const login = await logIn();
  // Gives a retry of the old reconnect loop the second that it waits for. It must not rejoin
  // again: of the two expected rejoins, one is the refused automatic attempt and one belongs to
  // the new login.
  clock.forward(1000);
  await flushPromises();
  expect([login.outcome, typesOfJoins(), server.rejoins]).toEqual([true, [2], ['room:rejoin1', 'room:rejoin1']]);
});

test('reconnects to the open session that the server names in its refusal', async () => {
  server.refusals.push(new Refusal(EnErrorCode.CODE_NEED_RECONNECT_ROOM, '{"reconnectToken":"room:waiting"}'));
  expect((await logIn()).outcome).toBe(true);
  expect(server.rejoins).toEqual(['room:waiting']);
});

test('pauses, and asks the player in the end, if the session that the server names is always lost', async () => {
  const named = new Refusal(EnErrorCode.CODE_NEED_RECONNECT_ROOM, '{"reconnectToken":"room:waiting"}');
  const lost = new Refusal(EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID);
  // Queues far more refusals than the login may use, so that a loop without a limit would show up
  // in the counts below.
  for (let time = 0; time < 10; time++) server.refusals.push(named, lost);
  await logIn();
  // Without any time passing, the login joins, rejoins the named session, loses it and joins
  // again. Then it has to pause, or it would flood the server.
  expect([server.joins.length, server.rejoins.length]).toEqual([2, 1]);
  for (let second = 0; second < 60; second++) {
    clock.forward(1000);
    await flushPromises();
  }
  // After the pause come one more rejoin and one more join, so 5 of the 20 refusals are used. Then
  // the login stops and asks the player, however much time passes.
  expect([server.joins.length, server.rejoins.length]).toEqual([3, 2]);
  expect(shown).toEqual(['游戏登录失败，请重试']);
});

test('keeps the save of the known account if the server has created another one', async () => {
  storePlayer();
  const copy = PrefUtils.getString(SAVE);
  server.state = { player: { userInfo: { uid: '8', token: 'other', isNew: true } } };
  const { outcome, context } = await logIn();
  expect([outcome, context.retrieveDataFromEnvironment('IsNewUserId')]).toEqual([true, true]);
  // Searches the values under all keys, because the old save may have moved to another key when
  // the new account took its place.
  expect([...PrefUtils.prefCache.values()]).toContain(copy);
});

test('counts an account as new only at the login that has created it', async () => {
  const setGameRoleInfo = vi.fn();
  Object.assign(SDKManager.Login.anyAgent() ?? expect.fail('no agent'), { setGameRoleInfo });
  await logIn();
  Socket.setup(new SocketConfig('ws://game'));
  // The server still reports the account as new.
  await logIn();
  // The second login gets false although the state still says new, so the game has to remember
  // that it has already reported this account.
  expect(setGameRoleInfo.mock.calls.map(([isNew]) => isNew)).toEqual([true, false]);
});

describe('an account that the server does not know', () => {
  test('is forgotten, but its save is kept, and the player gets a new account', async () => {
    storePlayer();
    const copy = PrefUtils.getString(SAVE);
    server.refusals.push(new Refusal(EnErrorCode.CODE_INVALID_TOKEN));
    const login = await logIn();
    // The new account is not requested at once, but after a second. This save has no progress, so
    // the player is not asked, unlike in the next test.
    expect(login.outcome).toBe('waits');
    clock.forward(1000);
    await flushPromises();
    expect(login.outcome).toBe(true);
    expect(typesOfJoins()).toEqual([1, 2]);
    expect([...PrefUtils.prefCache.values()]).toContain(copy);
  });

  test.each([
    { what: 'a guest with progress', player: { level: 20 } },
    { what: 'a guest who has paid', player: { userRechargeAmount: 6 } },
    { what: 'a guest whose local save is damaged', localSave: '{' },
    { what: 'a guest whose local save is missing', localSave: '' },
    { what: 'a WeChat player if the game cannot ask WeChat', player: { level: 20, userType: UserType.Wechat } },
  ])('is kept for $what until the player starts a new game', async ({ player = {}, localSave }) => {
    // Creates the stored copies of the account, so that the cases with a damaged or missing save
    // still know uid 7.
    await logIn();
    storePlayer({ userType: UserType.Guest, ...player });
    // Compares with undefined because the empty text is a case of its own, the missing save.
    if (localSave !== undefined) PrefUtils.setString(SAVE, localSave);
    PrefUtils.clearData(RECORD);
    Socket.setup(new SocketConfig('ws://game'));
    // Forgets the join of the preparation, so that the lists below start with the login under
    // test.
    server.joins.length = 0;
    const refusal = new Refusal(EnErrorCode.CODE_INVALID_TOKEN);
    server.refusals.push(refusal, refusal);
    const login = await logIn();
    // The first step only lets time pass. `press` tries the account again and uses the second
    // refusal. The first `close` leads to the offer of a new game, the second declines it and
    // returns to the question, and the third leads to the offer again. Nothing has been given up
    // by then.
    for (const answer of [() => {}, () => press(), () => close(), () => close(), () => close()]) {
      answer();
      await flushPromises();
      clock.forward(1000);
      await flushPromises();
    }
    expect([login.outcome, shown]).toEqual([
      'waits',
      ['UI_account_unknown', 'UI_account_unknown', 'UI_new_game', 'UI_account_unknown', 'UI_new_game'],
    ]);
    expect(server.joins.map(({ ticket = '' }) => readTicket(ticket)?.uid)).toEqual(['7', '7']);
    server.state = { player: { userInfo: { uid: '8', token: 'new', isNew: true } } };
    // Accepts the offer of a new game, which is the last message. Only now may a join without the
    // old account follow.
    press();
    await flushPromises();
    expect([login.outcome, typesOfJoins()]).toEqual([true, [1, 1, 2]]);
    expect(SocketLoginTask.userData?.userId).toBe('8');
  });

  test('is given up only once if the connection is lost after the answer of a web player', async () => {
    openInBrowser((run) => run());
    await logIn();
    storePlayer({ level: 20 });
    PrefUtils.clearData(RECORD);
    Socket.setup(new SocketConfig('ws://game'));
    server.refusals.push(new Refusal(EnErrorCode.CODE_INVALID_TOKEN), new Refusal(0, 'offline'));
    const login = await logIn();
    clock.forward(1000);
    await flushPromises();
    // Closes the question about the account, accepts the new game, whose join fails as offline,
    // and then retries.
    for (const answer of [() => close(), () => press(), () => press()]) {
      answer();
      await flushPromises();
    }
    expect([login.outcome, shown]).toEqual([true, ['UI_account_unknown', 'UI_new_game', '游戏登录失败，请重试']]);
    // The first 2 is the preparation and the 1 the refused account. The two joins after that are
    // both of type 2: the retry neither returns to the old account nor repeats the question.
    expect(typesOfJoins()).toEqual([2, 1, 2, 2]);
  });

  test('does not make its successor a guest if the game was closed before the first state of the new session', async () => {
    // The stored account is uid 1, a guest, but the session data lead to the account of uid 7.
    PrefUtils.setString('com.socket.account', '{"uid":"1","token":"guest","userType":1}');
    PrefUtils.setString(RECORD, '{"reconnectToken":"room:successor"}');
    const login = await logIn();
    close();
    await flushPromises();
    press();
    await flushPromises();
    expect([login.outcome, SocketLoginTask.userData?.userId]).toEqual([true, '7']);
    // The stored guest type belongs to uid 1. Copying it to uid 7 would claim something that the
    // game does not know.
    expect(SocketLoginTask.userData?.playerData.userType).toBe(UserType.Unknown);
  });

  test('is tried again if the server has created another one for a player with progress', async () => {
    storePlayer({ level: 20 });
    const known = server.state;
    // The server accepts the join here, but answers with a different, new account. For a player at
    // level 20, this must count as an unknown account and not as a successful login.
    server.state = { player: { userInfo: { uid: '8', token: 'other', isNew: true } } };
    const login = await logIn();
    expect([login.outcome, shown]).toEqual(['waits', ['UI_account_unknown']]);
    server.state = known;
    press();
    await flushPromises();
    expect([login.outcome, typesOfJoins(), SocketLoginTask.userData?.userId]).toEqual([true, [1, 1], '7']);
  });

  test('is tried three times, then the player is asked', async () => {
    PrefUtils.setString(RECORD, '{"reconnectToken":"room:old"}');
    const refusal = new Refusal(EnErrorCode.CODE_INVALID_USER);
    // One refusal for the rejoin and three for the joins. The join after `press` is the fourth and
    // is accepted.
    server.refusals.push(refusal, refusal, refusal, refusal);
    await logIn();
    for (let second = 0; second < 10; second++) {
      clock.forward(1000);
      await flushPromises();
    }
    expect([server.rejoins.length, server.joins.length]).toEqual([1, 3]);
    expect(shown).toEqual(['游戏登录失败，请重试']);
    press();
    await flushPromises();
    expect(server.joins).toHaveLength(4);
  });
});

test.each([
  { code: EnErrorCode.CODE_ACCOUNT_IS_BAN, shows: [TipsType.AccountDiabled, 'why'] },
  { code: EnErrorCode.CODE_BAN_LOGIN, shows: TipsType.Platform },
  { code: EnErrorCode.CODE_INVALID_PB_VERSION, shows: [TipsType.pbVersionLow, undefined, expect.any(Function)] },
  { code: EnErrorCode.CODE_CLIENT_NEED_HOT_UPDATE, shows: [TipsType.pbVersionLow, undefined, expect.any(Function)] },
  { code: EnErrorCode.CODE_ACCOUNT_AUTO_BAN, shows: 'why' },
])('shows the reason if the server refuses the login with code $code', async ({ code, shows }) => {
  server.refusals.push(new Refusal(code, 'why'));
  // The login ends with an error here. After a lost connection, it waits for the player instead.
  expect((await logIn()).outcome).toMatchObject({ message: 'why' });
  expect(shown).toEqual([shows]);
});

test('lets a TapTap player in when a closed server opens again, although this store shows no message', async () => {
  native.app = { store: { announcements: 'store' } } as NativeApp;
  // `beforeEach` does not reset `native.app`, so it has to be removed even if the test fails.
  onTestFinished(() => {
    delete native.app;
  });
  const closed = new Refusal(EnErrorCode.CODE_SERVER_CLOSED);
  // One refusal for the first attempt and one for the first retry. The second retry succeeds.
  server.refusals.push(closed, closed);
  const login = await logIn();
  press();
  await flushPromises();
  expect([login.outcome, shown]).toEqual(['waits', ['游戏登录失败，请重试', '游戏登录失败，请重试']]);
  press();
  await flushPromises();
  expect(login.outcome).toBe(true);

  // As many refusals as `SocketNumbers.MAX_RECONNECT_COUNT` allows attempts. With one second
  // before each attempt, the third fails after 3 of the 5 seconds. The fourth round only asks the
  // player, and does so without waiting.
  server.refusals.push(closed, closed, closed);
  server.connection.loseConnection();
  for (let second = 0; second < 5; second++) {
    clock.forward(1000);
    await flushPromises();
  }
  expect(shown.slice(2)).toEqual(['连接服务器失败，请重试']);
  press();
  await flushPromises();
  // The player's retry sets the number of attempts back to 0, but it also waits one second before
  // it connects.
  clock.forward(1000);
  await flushPromises();
  expect(Socket.session?.isConnected).toBe(true);
});

test('does not wait for the answer whether the app is being reviewed', async () => {
  // The reply never arrives, so a login that waited for it would still have the outcome "waits".
  connectPorts({ http: { post: () => ({ reply: new Promise(() => {}), abort: () => {} }) } });
  vi.spyOn(PlatformManager.instance.platform ?? expect.fail('no platform'), 'enableReview').mockReturnValue(true);
  expect((await logIn()).outcome).toBe(true);
});

test('asks the player to try again if the server cannot be reached', async () => {
  server.refusals.push(new Refusal(0, 'offline'));
  const login = await logIn();
  expect([login.outcome, shown]).toEqual(['waits', ['游戏登录失败，请重试']]);
  press();
  await flushPromises();
  expect(login.outcome).toBe(true);
});

test('a mini game logs in again if the session is lost, and reconnects automatically after that, but not meanwhile', async () => {
  await logIn();
  storePlayer();
  connectPorts({ runtime: { ...ports.runtime, isMiniGame: true } });
  // Loses the connection and lets the second pass after which an automatic reconnect would start.
  const drop = async () => {
    server.connection.loseConnection();
    await flushPromises();
    clock.forward(1000);
    await flushPromises();
  };
  const session = Socket.session ?? expect.fail('no session');
  // Sends a real request through the session, so that the server can hold back the save and keep
  // the automatic login unfinished.
  const askForSave = async () => void (await session.send(session.createRequest(pb.EnMid.MID_NC_USER_DATA)));
  Object.assign(services.save ?? expect.fail('no save'), { queryLatestUserData: askForSave });
  server.onRequest = () => undefined;
  // Refuses the rejoin as lost, which makes `Socket` try its automatic login instead of another
  // reconnect.
  server.refusals.push(new Refusal(EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID));
  await drop();
  expect([typesOfJoins(), server.connection.requests, shown]).toEqual([[2, 1], ['MID_NC_USER_DATA'], []]);

  await drop();
  // Still two connections: during the login, `Socket.isLoggingIn` blocks the reconnect. The login
  // itself reports the loss and waits for the player.
  expect([server.connections.length, shown]).toEqual([2, ['游戏登录失败，请重试']]);
  server.onRequest = () => [];
  press();
  await flushPromises();
  expect([server.connections.length, session.isConnected]).toEqual([3, true]);

  await drop();
  // The login has finished, so the fourth connection is opened automatically and no second message
  // appears.
  expect([server.connections.length, shown.length]).toEqual([4, 1]);
});

test('stops the login if the account logs in elsewhere', async () => {
  // Keeps the login unfinished after `logIn` returns, so that the connection is lost in the middle
  // of it.
  server.heartbeats = false;
  Object.assign(services.save ?? expect.fail('no save'), { synchronizeUserData: () => {}, stopSaving: () => {} });
  const login = await logIn();
  server.connection.loseConnection(EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE);
  await flushPromises();
  // `handleSocketException` checks this code before it checks for a running login. So the player
  // gets the request to restart, and not the message of a failed login that would offer a retry.
  expect([login.outcome, shown]).toEqual(['waits', ['游戏数据更新，需重启游戏']]);
});

const OPEN_SESSION = new Refusal(EnErrorCode.CODE_NEED_RECONNECT_ROOM, '{"reconnectToken":"room:named"}');

// Each list of refusals stops the login at a different pause, where a further attempt is still
// due. The first one answers the rejoin to "room:shared".
test.each([
  { what: 'the last session is still busy', refusals: [new Refusal(EnErrorCode.CODE_MATCHMAKE_EXPIRED)] },
  {
    what: 'the account is unknown',
    refusals: [new Refusal(EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID), new Refusal(EnErrorCode.CODE_INVALID_TOKEN)],
  },
  {
    what: 'the open session is lost',
    refusals: [
      new Refusal(EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID),
      OPEN_SESSION,
      new Refusal(EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID),
      OPEN_SESSION,
    ],
  },
])('leaves session and account to another tab that opens during a login for which $what', async ({ refusals }) => {
  openInBrowser((run) => run());
  // Fails the test if the game has not registered its listener by the time the other tab opens.
  let openOtherTab = (): void => expect.fail('The game does not listen to other tabs.');
  Object.assign(device.page ?? {}, {
    takeOverSession(onOtherTab: () => void) {
      openOtherTab = onOtherTab;
    },
  });
  Object.assign(services.save ?? {}, { synchronizeUserData: () => {}, stopSaving: () => {} });
  storePlayer();
  PrefUtils.setString(RECORD, '{"reconnectToken":"room:shared"}');
  server.refusals.push(...refusals);
  const login = await logIn();
  const attempts = () => [server.joins.length, server.rejoins.length];
  // Copies the stored data, because the map itself would change along with the game and the
  // comparison below would prove nothing.
  const [stored, before] = [new Map(PrefUtils.prefCache), attempts()];
  openOtherTab();
  for (let second = 0; second < 5; second++) {
    clock.forward(1000);
    await flushPromises();
  }
  expect([login.outcome, shown]).toEqual(['waits', ['游戏数据更新，需重启游戏']]);
  // Five seconds are enough for the pending attempt to become due, but it must not run. Session
  // data and account have to stay as they were, since the other tab uses them now. The empty queue
  // proves that the login had really reached the intended pause.
  expect([PrefUtils.prefCache, attempts(), server.refusals]).toEqual([stored, before, []]);
});
