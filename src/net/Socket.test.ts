/*
 * Drives the login, request and reconnect logic against a fake server, with a clock that moves
 * only when a test advances it. Before each test, the shared managers are shut down and the clock,
 * store, log, server and message window are replaced, and only then is the socket set up. A test
 * then logs in, queues refusals or cuts the connection, and moves the clock forward. It compares
 * what the server, the window and the store have recorded, so timing is part of what most
 * expectations check.
 */
import { create } from '@bufbuild/protobuf';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { ManualClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import * as pb from '#schema/pb';
import { LoginRefusedError } from './JoinRefusal';
import { isTicketOf, readTicket } from './joinTicket';
import { NetworkManager } from './NetworkManager';
import { services } from './ports';
import { Socket } from './Socket';
import { SocketConfig } from './SocketConfig';
import { ExceptionCode, NetworkStatus, SocketState } from './SocketDefines';
import { SocketManager } from './SocketManager';
import type { SocketTipsOptions } from './SocketTipsViewController';
import { answerForm } from './testing/answerForm';
import { FakeServer, Refusal } from './testing/FakeServer';
import { flushPromises } from './testing/flushPromises';

/**
 * Store key of the record with the reconnect token. It must stay the same as the key that the
 * reconnect code uses, because tests both plant a foreign record here and check that the own one
 * is gone.
 */
const RECORD = 'com.socket.colysues.reconnect.info';

let server: FakeServer;
let clock: ManualClock;
let store: MemoryStore;
let lines: unknown[];
/**
 * `shown` keeps the options of earlier windows after they are hidden, so its length counts how
 * often a window was opened, while `isViewVisible` tells the current state.
 */
let tip: { isViewVisible: boolean; shown: SocketTipsOptions[]; press(): Promise<void> };

/** Moves the clock forward in steps of half a second, so that promises between two timers can continue. */
async function advanceClock(seconds: number): Promise<void> {
  // 19.5 seconds give 39 steps. A time that is no multiple of half a second is rounded up: 0.3
  // would still move the clock by 500 ms.
  for (let step = 0; step < seconds * 2; step++) {
    clock.forward(500);
    // A timer can continue a promise chain that sets the next timer. Without this wait, the clock
    // would move on before that timer exists, and chains such as repeated reconnects would run
    // late.
    await flushPromises();
  }
}

beforeEach(() => {
  // Closes what the last test has left open while its clock and store are still connected.
  SocketManager.shutdown();
  resetPorts();
  clock = new ManualClock();
  store = new MemoryStore();
  lines = [];
  // The callback reads the variable `lines` at each call, so it writes to the array of the current
  // test. The level is dropped, and the words of all messages end up in one flat list.
  connectPorts({ clock, store, log: (_level, ...words) => void lines.push(...words) });
  server = new FakeServer();
  services.createRoomClient = server.createClient;
  // `services` outlives a test, so a save double from an earlier test would otherwise take part in
  // the next one.
  services.save = undefined;
  tip = replaceTipController();
  NetworkManager.setupDefaultBaseURL('http://game/ormel/api/msg');
  // A new configuration drops the `uid` and `token` that a test may have added, so a login is a
  // guest login unless the test sets them.
  Socket.setup(new SocketConfig('ws://game').setParameter('vName', '2.8.0').setParameter('os', 'iOS'));
});

/**
 * Builds a window double that records instead of drawing. `press` runs the confirm callback of the
 * latest window and does not hide it itself, so a window that is gone after a tap was closed by
 * the socket code. If no window was shown, `press` does nothing.
 */
function replaceTipController(): typeof tip {
  const controller = {
    isViewVisible: false,
    shown: [] as SocketTipsOptions[],
    showViewWith(options: SocketTipsOptions): void {
      controller.isViewVisible = true;
      controller.shown.push(options);
    },
    hideView(then?: () => void): void {
      controller.isViewVisible = false;
      // Runs the callback at once, as there is no closing animation to wait for.
      then?.();
    },
    async press(): Promise<void> {
      controller.shown.at(-1)?.sureButtonCallback?.();
      await flushPromises();
    },
  };
  // Names other than the message window give undefined, so code that asks for another controller
  // must cope with that.
  vi.spyOn(Entry, 'getController').mockImplementation((name: unknown) =>
    name === 'SocketTipsViewController' ? (controller as never) : (undefined as never),
  );
  return controller;
}

function session(): NonNullable<typeof Socket.session> {
  if (!Socket.session) throw new Error('The connection is not set up.');
  return Socket.session;
}

/** Sends a request. `outcome` is "waits", then "answered" or an error code. */
function sendRequest(cmd = pb.EnMid.MID_NC_USER_DATA): { outcome: unknown } {
  // The same object is returned at once and changed later. Keep the object and read `outcome`
  // after the promises have run; a copy taken early would stay at "waits".
  const asked: { outcome: unknown } = { outcome: 'waits' };
  const request = session().createRequest(cmd);
  session()
    .send(request)
    .then(
      () => {
        asked.outcome = 'answered';
      },
      (error: { code: number }) => {
        asked.outcome = error.code;
      },
    );
  return asked;
}

describe('joining', () => {
  test('sends only build data for a guest, and a signed ticket instead of a token', async () => {
    await Socket.login({ type: 2, data: {} });
    expect(server.joins[0]).toEqual({
      options: { type: 2, data: {}, vName: '2.8.0', os: 'iOS' },
      ticket: undefined,
    });

    // Ends the guest session, so that the second login joins anew and appears as `joins[1]`.
    SocketManager.shutdown();
    session().config.setParameter('uid', '7').setParameter('token', 'secret-token');
    await Socket.login({ type: 1, data: {} });
    const join = server.joins[1];
    // Searches the options as text, so a user id field or the token is found at any depth.
    expect(JSON.stringify(join?.options)).not.toMatch(/"uid"|secret-token/);
    const ticket = readTicket(join?.ticket ?? '');
    // If no ticket can be read, the expression is not a boolean, so this check and the negative
    // one below both fail instead of passing by accident.
    expect(ticket && isTicketOf(ticket, 'secret-token')).toBe(true);
    expect(ticket && isTicketOf(ticket, 'another')).toBe(false);
  });

  test('tries again with the server time if the device clock is wrong', async () => {
    session().config.setParameter('uid', '7').setParameter('token', 'secret-token');
    // The refusal carries the server time as text in seconds. The refused join is `joins[0]`, so
    // the corrected ticket is looked up in `joins[1]`.
    server.refusals.push(new Refusal(EnErrorCode.CODE_MATCHMAKE_EXPIRED, '1700000000'));
    await Socket.login({ type: 1, data: {} });
    expect(readTicket(server.joins[1]?.ticket ?? '')?.cTime).toBe(1_700_000_000);
  });

  test('fails if the server room does not answer the first heartbeat', async () => {
    server.heartbeats = false;
    // The handler is attached before the clock moves, because the login fails during the advance
    // and would otherwise count as an unhandled rejection.
    const login = Socket.login({ type: 2 }).catch((error) => error);
    // Eleven seconds stay below the 15 after which a login ends with `CONNECT_TIMEOUT`, so the
    // code expected below can only come from the unanswered heartbeat.
    await advanceClock(11);
    expect(await login).toMatchObject({ code: ExceptionCode.REQUEST_TIMEOUT });
    expect(session().status).toBe(SocketState.Closed);
    expect(server.connection.consented).toBe(false);
  });

  test.each([
    { how: 'times out', end: () => advanceClock(15), code: ExceptionCode.CONNECT_TIMEOUT },
    { how: 'is closed', end: () => SocketManager.shutdown(), code: ExceptionCode.CONNECT_FAILURE },
  ])('opens no session after a login that $how', async ({ end, code }) => {
    let letIn = (): void => {};
    // Holds the join open on the server until `letIn` is called. The promise runs its function at
    // once, so `letIn` is already the real resolver when the login starts.
    server.gate = new Promise<void>((resolve) => {
      letIn = resolve;
    });
    const login = Socket.login({ type: 2 }).catch((error) => error.code);
    await end();
    // The server grants the join only after the login has failed. A late grant must not leave a
    // connection that nobody uses.
    letIn();
    await flushPromises();
    expect(await login).toBe(code);
    expect([server.connections, session().isConnected]).toEqual([[], false]);
  });
});

describe('requests', () => {
  test('get the response with their id, in any order; messages without an id are pushes', async () => {
    const pushes = vi.fn();
    SocketManager.broadcastDistributor.on(pb.EnMid.MID_NS_USER_DATA, pushes);
    await Socket.login({ type: 2 });
    // The server now stays silent, so the test can choose the order of the answers itself.
    server.onRequest = () => undefined;
    const [first, second] = [sendRequest(), sendRequest()];
    // Skips the message that the login has already sent; the next two carry the ids of the
    // requests.
    const [one, two] = server.connection.received.slice(1).map(({ head }) => head?.msgId ?? '');
    // Answers the second request first. If responses were matched by order, the error 4400 would
    // reach the first one.
    server.connection.reply(two ?? '', [{ mid: pb.EnMid.MID_NC_USER_DATA, errCode: 4400 }]);
    // This answer has the same message type as the push below. Only the id tells them apart, so
    // the listener must run once, not twice.
    server.connection.reply(one ?? '', [{ mid: pb.EnMid.MID_NS_USER_DATA, message: create(pb.NsUserDataSchema) }]);
    server.connection.reply('', [{ mid: pb.EnMid.MID_NS_USER_DATA, message: create(pb.NsUserDataSchema) }]);
    await flushPromises();
    expect([first.outcome, second.outcome]).toEqual(['answered', 4400]);
    expect(pushes).toHaveBeenCalledTimes(1);
  });

  test('wait while the game is in the background, even if the connection is lost', async () => {
    await Socket.login({ type: 2 });
    SocketManager.onAppEnterBackground();
    const save = sendRequest(pb.EnMid.MID_NC_USER_SAVE_DATA);
    await advanceClock(60);
    // After 60 seconds there is still only the message from the login: the save waits, and its 15
    // second limit has not run out either.
    expect(server.connection.received).toHaveLength(1);

    // The connection is lost while the game is in the background.
    SocketManager.shutdown();
    SocketManager.onAppEnterForeground();
    await flushPromises();
    expect(save.outcome).toBe('waits');
    await SocketManager.reconnect();
    await flushPromises();
    expect(save.outcome).toBe('answered');
    // The first connection never got the save and the second got it exactly once, so waiting
    // neither loses nor repeats a request.
    expect(server.connections.map((seat) => seat.requests)).toEqual([[], ['MID_NC_USER_SAVE_DATA']]);
  });

  test('fail after 15 s without a response, and when the connection is closed', async () => {
    await Socket.login({ type: 2 });
    server.onRequest = () => undefined;
    const late = sendRequest();
    await advanceClock(14);
    expect(late.outcome).toBe('waits');
    // Completes 15 seconds. Together with the check at 14, this pins the limit from both sides.
    await advanceClock(1);
    expect(late.outcome).toBe(ExceptionCode.REQUEST_TIMEOUT);
    const cut = sendRequest();
    SocketManager.shutdown();
    await flushPromises();
    expect(cut.outcome).toBe(ExceptionCode.SOCKET_CLOSED);
    // A request sent after the closing is rejected without any move of the clock, unlike one that
    // was already waiting in the background.
    expect(
      await session()
        .send(session().createRequest(pb.EnMid.MID_NC_USER_DATA))
        .catch((error) => error.code),
    ).toBe(20001);
  });
});

test('does not reconnect or show a message if the network changes before the login', async () => {
  // A record from an earlier session exists, so a token alone must not be enough to start a
  // reconnect.
  store.set(RECORD, '{"reconnectToken":"room:old"}');
  SocketManager.onNetworkChanged(NetworkStatus.None);
  SocketManager.onNetworkChanged(NetworkStatus.Cellular);
  await advanceClock(5);
  expect([server.rejoins, tip.shown]).toEqual([[], []]);
});

describe('a lost connection', () => {
  // Returns the login promise, so each test in this group starts with an open connection.
  beforeEach(() => Socket.login({ type: 2 }));

  test('starts the next attempt at once if it is lost again during a reconnect', async () => {
    // The rejoin after one second gets through, but its heartbeat stays unanswered. The reconnect
    // is therefore still running when the connection is lost again.
    server.heartbeats = false;
    server.connection.loseConnection();
    await advanceClock(1);
    server.heartbeats = true;
    server.connection.loseConnection();
    await advanceClock(2);
    expect([server.rejoins.length, session().isConnected, tip.shown]).toEqual([2, true, []]);
  });

  test('reconnects after two failed heartbeats in a row, but not after one', async () => {
    server.heartbeats = false;
    await advanceClock(19.5);
    // Answers resume after a single failure. The 20 seconds that follow show that an answered
    // heartbeat clears the count.
    server.heartbeats = true;
    await advanceClock(20);
    expect(server.rejoins).toEqual([]);
    server.heartbeats = false;
    await advanceClock(30);
    server.heartbeats = true;
    await advanceClock(12);
    expect(server.rejoins[0]).toBe('room:rejoin1');
    expect(session().isConnected).toBe(true);
    expect(tip.shown).toEqual([]);
  });

  test('reconnects once after a second, even after several errors, and compares the saves', async () => {
    const queryLatestUserData = vi.fn(() => Promise.resolve());
    services.save = { queryLatestUserData, sync: () => {}, updateUserDataState: () => {} } as never;
    server.connection.loseConnection();
    // A second error during the one second delay must join the pending reconnect, not start
    // another.
    SocketManager.onException({ code: ExceptionCode.CONNECT_ERROR });
    await advanceClock(0.5);
    expect(server.rejoins).toEqual([]);
    await advanceClock(1);
    expect(server.rejoins).toEqual(['room:rejoin1']);
    // A rejoin uses up the token `rejoin1` and brings a new one, which the next reconnect needs.
    expect(session().reconnectToken).toBe('room:rejoin2');
    expect(queryLatestUserData).toHaveBeenCalledTimes(1);
  });

  test('reconnects again if it is lost during the comparison of the saves', async () => {
    // The comparison never ends here. The session must count as connected anyway, or the second
    // loss would be ignored as part of the first reconnect.
    services.save = { queryLatestUserData: () => new Promise(() => {}), updateUserDataState: () => {} } as never;
    for (let drops = 1; drops <= 2; drops++) {
      server.connection.loseConnection();
      await advanceClock(2);
      expect(server.rejoins).toHaveLength(drops);
      expect(session().isConnected).toBe(true);
    }
  });

  test('does not reconnect if the account has logged in elsewhere', async () => {
    server.connection.loseConnection(EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE);
    await advanceClock(5);
    expect([server.rejoins, Socket.isOver]).toEqual([[], true]);
    expect(tip.shown.map(({ body }) => body)).toEqual(['游戏数据更新，需重启游戏']);
  });

  test.each([
    { seconds: 9, isKept: true },
    { seconds: 15, isKept: false },
  ])('asks again each second for a session that is refused for $seconds s', async ({ seconds, isKept }) => {
    // One refusal is used per attempt, and attempts come once a second. With 9 refusals the tenth
    // attempt succeeds, which gives 10 rejoins; with 15 the client gives up after the fifteenth.
    for (let time = 0; time < seconds; time++) server.refusals.push(new Refusal(EnErrorCode.CODE_MATCHMAKE_EXPIRED));
    server.connection.loseConnection();
    await advanceClock(8);
    // Eight refusals without a window show that this code is exempt from the limit of three failed
    // attempts.
    expect([server.rejoins.length, tip.shown, Socket.isOver]).toEqual([8, [], false]);
    await advanceClock(20);
    expect([server.rejoins.length, session().isConnected, Socket.isOver]).toEqual([
      isKept ? seconds + 1 : seconds,
      isKept,
      !isKept,
    ]);
    expect(tip.shown.map(({ body }) => body)).toEqual(isKept ? [] : ['游戏数据更新，需重启游戏']);
  });

  test('asks the player after three failed attempts, and tries three more times after the answer', async () => {
    // Three refusals are used before the question and two after it, so the third attempt of the
    // second round succeeds: six rejoins in total.
    server.refusals.push(...Array.from({ length: 5 }, () => new Refusal(0, 'offline')));
    server.connection.loseConnection();
    await advanceClock(5);
    expect(server.rejoins).toHaveLength(3);
    expect(tip.shown.map(({ body }) => body)).toEqual(['连接服务器失败，请重试']);
    // While the question is open, another error must not start attempts behind the window.
    SocketManager.onException({ code: ExceptionCode.LEAVE_ROOM });
    await advanceClock(5);
    expect(server.rejoins).toHaveLength(3);
    await tip.press();
    await advanceClock(4);
    expect(server.rejoins).toHaveLength(6);
    expect(session().isConnected).toBe(true);
    expect(tip.isViewVisible).toBe(false);
  });

  test.each([
    {
      why: 'the channel does not answer',
      error: new Error('no answer'),
      body: '连接服务器失败，请重试',
      isOver: false,
    },
    { why: 'the player has read the reason', error: new LoginRefusedError('banned'), body: undefined, isOver: true },
  ])('logs in again only after a tap if the automatic login has failed: $why', async ({ error, body, isOver }) => {
    // Only the first call fails; a later one resolves, so a second login after the tap can
    // succeed.
    const relogin = vi.fn(() => Promise.resolve()).mockRejectedValueOnce(error);
    Socket.relogin = relogin;
    // `beforeEach` does not reset `relogin`, so it is cleared here, also when the test fails.
    onTestFinished(() => {
      Socket.relogin = undefined;
    });
    server.refusals.push(new Refusal(EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID));
    server.connection.loseConnection();
    await advanceClock(30);
    expect([relogin.mock.calls.length, tip.shown.at(-1)?.body, Socket.isOver]).toEqual([1, body, isOver]);
    // After a refusal that the player has read, no window is open and the tap does nothing, so the
    // count stays at one.
    await tip.press();
    await advanceClock(2);
    expect(relogin).toHaveBeenCalledTimes(isOver ? 1 : 2);
  });

  test('closes the connection window when the game server answers, but not for the page of a gateway', async () => {
    let answers = false;
    // Status 200 with a foreign page, as a network login page gives it. The status alone must not
    // count as an answer of the game server.
    const gatewayPage = { status: 200, bytes: new TextEncoder().encode('<!doctype html><title>Welcome</title>') };
    const post = vi.fn((_url: string, form: string) => ({
      reply: answers ? answerForm(form) : Promise.resolve(gatewayPage),
      abort: () => {},
    }));
    // Adds only the HTTP port; the clock, store and log from `beforeEach` stay connected.
    connectPorts({ http: { post } });
    for (let away = 0; away < 3; away++) server.refusals.push(new Refusal(0));
    server.connection.loseConnection();
    await advanceClock(20);
    expect(server.rejoins).toHaveLength(3);
    expect(tip.isViewVisible).toBe(true);
    answers = true;
    await advanceClock(5);
    expect(session().isConnected).toBe(true);
    expect([tip.isViewVisible, tip.shown.length]).toEqual([false, 1]);
    // Remembers the number of checks, so that the next two minutes can prove that they stop once
    // the game is connected.
    const looks = post.mock.calls.length;
    await advanceClock(120);
    expect(post).toHaveBeenCalledTimes(looks);
  });

  test('closes the connection window at once when the player returns to a game that had no network while it was hidden', async () => {
    let isHidden = true;
    const offline = new Error('offline');
    const post = (_url: string, form: string) => ({
      reply: isHidden ? Promise.reject(offline) : answerForm(form),
      abort: () => {},
    });
    connectPorts({ http: { post } });
    for (let attempt = 0; attempt < 3; attempt++) server.refusals.push(new Refusal(0, 'offline'));
    server.connection.loseConnection(1000);
    await advanceClock(60);
    expect(tip.isViewVisible).toBe(true);
    isHidden = false;
    new Entry().enterForeground();
    // The clock stands still here, so the window has to close through the check made on return and
    // not through a timed one.
    await flushPromises();
    expect(tip.isViewVisible).toBe(false);
    await advanceClock(1);
    expect([session().isConnected, tip.shown.length]).toEqual([true, 1]);
  });

  test.each([
    { who: 'the server has restarted', other: undefined, copies: 1 },
    { who: 'another page has taken over the session', other: '{"reconnectToken":"room:theirs"}', copies: 0 },
  ])('stops saving until a restart, and cancels touches, if the session is gone: $who', async ({ other, copies }) => {
    const save = { synchronizeUserData: vi.fn(), stopSaving: vi.fn() };
    services.save = save as never;
    // Replaces the record after the login, so the stored token no longer belongs to this session.
    // The client must then leave the record alone and must not upload over the progress of the
    // other page.
    if (other) store.set(RECORD, other);
    server.refusals.push(new Refusal(EnErrorCode.CODE_MATCHMAKE_INVALID_ROOM_ID));
    // Starts a touch that is never ended, so that only a cancel can clear it.
    engine.touches.start({ id: 1, location: ZERO, screen: ZERO });
    server.connection.loseConnection();
    await advanceClock(30);
    expect(engine.touches.isTouched).toBe(false);
    expect(server.rejoins).toHaveLength(1);
    expect(tip.shown.map(({ body }) => body)).toEqual(['游戏数据更新，需重启游戏']);
    expect(store.get(RECORD)).toBe(other);
    expect(save.synchronizeUserData).toHaveBeenCalledTimes(copies);
    expect(save.stopSaving).toHaveBeenCalledTimes(1);
  });
});

test('hides tokens in the log', async () => {
  session().config.setParameter('uid', '7').setParameter('token', 'secret-token');
  await Socket.login({ type: 1 });
  // The reconnect brings rejoin tokens into play, which must stay out of the log like the account
  // token.
  server.connection.loseConnection();
  await advanceClock(3);
  const request = session().createRequest(
    pb.EnMid.MID_NC_VIVO_AUTH_LOGIN,
    create(pb.NcVivoAuthLoginSchema, { token: 'secret-token' }),
  );
  await session().send(request);
  const text = JSON.stringify(lines);
  // Proves that the request was logged at all; with an empty log, the check below would pass
  // without meaning.
  expect(text).toContain('NC_VIVO_AUTH_LOGIN');
  expect(text).not.toMatch(/secret-token|rejoin\d/);
});
