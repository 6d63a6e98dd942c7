/*
 * Tests the queue that sends requests one at a time, each with the current save, through a room
 * server in memory. `post` creates a request, the queue asks the save stub to write `coins` into
 * it, and `answer` replies to the newest message. The stub then records the reported result in
 * `uploadResults`. Because `coins` becomes the version of the save, `sent` shows at which moment
 * each save was taken. Tests must flush promises and move the manual clock, since nothing advances
 * the clock by itself.
 */
import { create } from '@bufbuild/protobuf';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { serverLink } from '#data/sync/serverLink';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { ManualClock, MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { decode } from '#schema/codec';
import * as pb from '#schema/pb';
import { HTTPResult } from './NetworkDefines';
import { NetworkManager } from './NetworkManager';
import type { NetworkRequest } from './NetworkRequest';
import { services } from './ports';
import { SaveUserDataRequestQueue } from './SaveUserDataRequestQueue';
import { Socket } from './Socket';
import { SocketConfig } from './SocketConfig';
import { SocketManager } from './SocketManager';
import { FakeServer, Refusal, type ReplyPart } from './testing/FakeServer';
import { flushPromises } from './testing/flushPromises';

const { EnMid } = pb;
const CLAIM = EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD;

let clock: ManualClock;
let server: FakeServer;
/**
 * Stands for the progress of the game. A test changes it between two steps to find out which state
 * a request contains.
 */
let coins: number;
let uploadResults: string[];
/**
 * `services.save` refers to this same object, so an `Object.assign` in a test takes effect at
 * once. `beforeEach` restores the members that it lists.
 */
const save = { userDataSnapshotMd5: '' };

beforeEach(async () => {
  resetPorts();
  clock = new ManualClock();
  connectPorts({ clock, store: new MemoryStore(), log: () => {} });
  server = new FakeServer();
  services.createRoomClient = server.createClient;
  coins = 0;
  uploadResults = [];
  save.userDataSnapshotMd5 = 'old';
  services.save = Object.assign(save, {
    updateUserDataState: () => {},
    queryLatestUserData: async () => {},
    sync: () => {},
    synchronizeUserData: () => {},
    stopSaving: () => {},
    settleLastUpload: async () => {},
    // Writes the save into the message itself. The returned `sign` comes back in
    // `onUserDataUploadComplete`, which links each result to its upload.
    signRequestWithUploadUserData(message: pb.NcReceiveActivityRankReward) {
      message.saveData = create(pb.NcUserSaveDataSchema, { version: coins });
      return { sign: `coins ${coins}` };
    },
    onUserDataUploadComplete: ({ sign }: { sign: string }, succeeded: boolean) =>
      void uploadResults.push(`${sign} ${succeeded}`),
  }) as never;
  NetworkManager.setupDefaultBaseURL('http://game/ormel/api/msg');
  Socket.setup(new SocketConfig('ws://game'));
  await Socket.login({ type: 2 });
  await Socket.compareSaves();
  // `POST` copies this flag into the request, so it must be set before a test calls `post`.
  NetworkManager.session.socketProxy = true;
  // Leaves later requests open until a test calls `answer`. It is set after the login, which
  // therefore still meets the default behaviour of the server.
  server.onRequest = () => undefined;
});

const post = (sRecordId = ''): NetworkRequest =>
  NetworkManager.session.POST(CLAIM, create(pb.NcReceiveActivityRankRewardSchema, { sRecordId }));

/** The `sRecordId` and the version of the save, for each request that was sent. */
const sent = (): string[] =>
  server.connection.received
    .filter(({ body }) => body?.mid === CLAIM)
    .map(({ body }) => decode(pb.NcReceiveActivityRankRewardSchema, body?.body ?? new Uint8Array()))
    .map(({ sRecordId, saveData }) => `${sRecordId} with ${saveData?.version}`);

/**
 * The flush lets promise callbacks run that the timers have triggered, so the caller sees their
 * effects.
 */
async function advanceClock(milliseconds: number): Promise<void> {
  clock.forward(milliseconds);
  await flushPromises();
}

async function answer(parts: readonly ReplyPart[] = []): Promise<void> {
  // Replies to the newest message by its id, so the request must have been sent before; tests
  // flush promises first for this reason.
  server.connection.reply(server.connection.received.at(-1)?.head?.msgId ?? '', parts);
  await flushPromises();
  // Runs timers that are due without delay, and the second flush completes what they start, such
  // as sending the next request.
  clock.forward(0);
  await flushPromises();
}

test('sends one request at a time with the current save, and cancels the oldest if too many wait', async () => {
  const outcomes: string[] = [];
  const requests = ['a', 'b', 'c', 'd', 'e', 'f'].map((id) => {
    const request = post(id);
    SaveUserDataRequestQueue.appendRequest(request).then(
      () => outcomes.push(id),
      (error: Error) => outcomes.push(`${id}: ${error.message}`),
    );
    // The loop runs without a pause, so `coins` is 6 before the first save is taken. A save taken
    // on appending would give `a with 0`.
    coins++;
    return request;
  });
  await flushPromises();
  expect(sent()).toEqual(['a with 6']);
  // `a` is already in progress when the others wait. Of the five from `b` to `f`, the oldest has
  // to go, which leaves four.
  expect(outcomes).toEqual(['b: Request cancelled.']);
  expect(requests[1]?.result).toBe(HTTPResult.Cancel);
  // Five answers for `a`, `c`, `d`, `e` and `f`: each one lets the queue send the next request.
  for (let count = 0; count < 5; count++) await answer();
  expect(sent()).toEqual(['a with 6', 'c with 6', 'd with 6', 'e with 6', 'f with 6']);
  expect(outcomes.slice(1)).toEqual(['a', 'c', 'd', 'e', 'f']);
});

// The upload counts as failed if either the request or the save has an error code. The digest
// becomes `coins 3` only in the first case. If the response brings a save of its own, the upload
// is reported as successful but the digest stays `old`.
test.each<[why: string, parts: readonly ReplyPart[], booked: boolean, digest: string]>([
  ['accepted', [], true, 'coins 3'],
  ['the server refuses the request', [{ mid: CLAIM, errCode: 4636 }], false, 'old'],
  [
    'the server grants the request but refuses the save',
    [{ mid: EnMid.MID_NS_RECEIVE_ACTIVITY_RANK_REWARD }, { mid: EnMid.MID_NS_USER_SAVE_DATA, errCode: 4524 }],
    false,
    'old',
  ],
  [
    'the response contains a save',
    [{ mid: EnMid.MID_NS_USER_DATA }, { mid: EnMid.MID_NS_RECEIVE_ACTIVITY_RANK_REWARD }],
    true,
    'old',
  ],
])('reports the result of each upload to the save once: %s', async (_why, parts, succeeded, digest) => {
  coins = 3;
  // A refused request rejects, which is expected here; the test checks only what the save is told.
  const ended = SaveUserDataRequestQueue.appendRequest(post()).catch(() => {});
  await flushPromises();
  await answer(parts);
  await ended;
  expect(uploadResults).toEqual([`coins 3 ${succeeded}`]);
  expect(save.userDataSnapshotMd5).toBe(digest);
});

test('uploads the save before a request that does not include it', async () => {
  const steps: string[] = [];
  // `push` returns the new length, 1, so the comparison gives true and the upload counts as
  // successful.
  Object.assign(save, { upload: async () => steps.push('upload') > 0 });
  const finish = () =>
    SaveUserDataRequestQueue.appendRequest(
      NetworkManager.session.POST(EnMid.MID_NC_IAP_FINISH_BUY, create(pb.NcIapFinishBuySchema)),
    );
  const finished = finish();
  await flushPromises();
  expect([steps, server.connection.requests]).toEqual([['upload'], ['MID_NC_IAP_FINISH_BUY']]);
  await answer();
  await finished;
  // Now the upload fails. The second request must reject, and the count of 1 below shows that it
  // was not sent.
  Object.assign(save, { upload: async () => false });
  await expect(finish()).rejects.toThrow('could not be uploaded');
  expect(server.connection.requests).toHaveLength(1);
});

test.each([EnErrorCode.CODE_INVALID_SYNC_STATE, EnErrorCode.CODE_INVALID_USER_DATA_VERSION])(
  'repeats a request once if the server has changed the save meanwhile, and refuses it with %i',
  async (errCode) => {
    const asked = SaveUserDataRequestQueue.appendRequest(post('a'));
    await flushPromises();
    // Runs when the game has added the changes of the server to its save.
    Object.assign(save, { settleLastUpload: async () => (coins = 5) });
    // The refusal makes the queue wait for `settleLastUpload`, which sets `coins` to 5. The
    // repeated request therefore carries version 5 instead of 0.
    await answer([{ mid: CLAIM, errCode }]);
    expect(sent()).toEqual(['a with 0', 'a with 5']);
    await answer();
    // The caller sees only the result of the repetition, while the save is told about both
    // uploads.
    expect((await asked).isSuccess).toBe(true);
    expect(uploadResults).toEqual(['coins 0 false', 'coins 5 true']);
  },
);

test('the next save contains what the caller has changed after the response', async () => {
  // Passes the result through 40 nested async calls, so the caller's `then` runs many promise
  // steps after the response. A queue that went on immediately would send `b with 0`.
  const ask = async (depth: number): Promise<unknown> =>
    depth > 0 ? await ask(depth - 1) : SaveUserDataRequestQueue.appendRequest(post('a'));
  void ask(40).then(() => {
    coins = 7;
  });
  void SaveUserDataRequestQueue.appendRequest(post('b'));
  await flushPromises();
  await answer();
  expect(sent()).toEqual(['a with 0', 'b with 7']);
  await answer();
});

test.each<[when: string, happens: () => unknown]>([
  ['the connection is closed', () => SocketManager.shutdown()],
  [
    'the reconnect fails',
    () => {
      // The delay lets the reconnect start to wait for the gate first. A promise that rejects
      // before it has a handler would be reported as unhandled.
      server.gate = new Promise((_, refuse) => setTimeout(() => refuse(new Refusal(0, 'offline'))));
      SocketManager.reconnect().catch(() => {});
      return flushPromises();
    },
  ],
  [
    'another device logs in while the game is in the background',
    () => {
      SocketManager.onAppEnterBackground();
      // Runs in a later task, so the requests are appended before the session ends. In the first
      // case the connection is already closed by then.
      setTimeout(() => Socket.end());
    },
  ],
])('rejects requests that cannot be sent, without preparing a save: %s', async (_when, happens) => {
  const prepare = vi.spyOn(services.save ?? expect.fail('no save'), 'signRequestWithUploadUserData');
  await happens();
  const asked = ['a', 'b'].map((id) => SaveUserDataRequestQueue.appendRequest(post(id)));
  for (const each of asked) await expect(each).rejects.toThrow('socket closed');
  // Without a prepared save there is no upload, so no result may be reported either.
  expect([prepare.mock.calls, uploadResults]).toEqual([[], []]);
});

test('fetches the server save in the background, too', async () => {
  // An empty list is a reply without parts, whereas the undefined of the setup leaves the request
  // open and `fetchSave` would wait.
  server.onRequest = () => [];
  SocketManager.onAppEnterBackground();
  await serverLink.fetchSave();
  expect(server.connection.requests).toEqual(['MID_NC_USER_DATA']);
  SocketManager.onAppEnterForeground();
});

test('sends the next request if one cannot be prepared', async () => {
  // The exception rejects its own request and must not block the queue: `b` is the only message
  // that reaches the server.
  const broken = SaveUserDataRequestQueue.appendRequest(post('a'), () => {
    throw new Error('no save');
  });
  const next = SaveUserDataRequestQueue.appendRequest(post('b'));
  await expect(broken).rejects.toThrow('no save');
  await flushPromises();
  await answer();
  await next;
  expect(sent()).toEqual(['b with 0']);
});

describe('after a reconnect', () => {
  // Holds each comparison open until a test settles it. Index 0 is the one after the first
  // reconnect, and a repetition adds index 1.
  let comparisons: { resolve(): void; reject(error: Error): void }[];

  beforeEach(async () => {
    comparisons = [];
    // Replaced after the login, whose own comparison has already ended with the stub that resolves
    // immediately.
    Object.assign(save, {
      queryLatestUserData: () => new Promise<void>((resolve, reject) => comparisons.push({ resolve, reject })),
    });
    server.connection.loseConnection();
    await advanceClock(1000);
  });

  test('sends the save only after it was compared with the server save', async () => {
    const asked = SaveUserDataRequestQueue.appendRequest(post('a'));
    await advanceClock(5000);
    // The second connection exists, so the request is held back by the open comparison and not by
    // a missing connection.
    expect([server.connections.length, sent()]).toEqual([2, []]);
    comparisons[0]?.resolve();
    await flushPromises();
    expect(sent()).toEqual(['a with 0']);
    await answer();
    await asked;
  });

  test('rejects waiting requests when the player is asked to try again', async () => {
    // The expectation is attached before the rejection can happen and is awaited at the end, so
    // the rejection has a handler from the start.
    const refused = expect(SaveUserDataRequestQueue.appendRequest(post('a'))).rejects.toThrow('socket closed');
    server.heartbeats = false;
    server.connection.loseConnection();
    // Steps of one second let promise callbacks run in between and set their own timers, which a
    // single jump of 60 seconds would not do.
    for (let second = 0; second < 60; second++) await advanceClock(1000);
    expect(server.rejoins).toHaveLength(4);
    await refused;
  });

  test('rejects the waiting requests if the comparison fails, and repeats the comparison', async () => {
    const refused = expect(SaveUserDataRequestQueue.appendRequest(post('a'))).rejects.toThrow('socket closed');
    comparisons[0]?.reject(new Error('no answer'));
    await refused;
    // The failed comparison is repeated within this second, which creates `comparisons[1]`.
    await advanceClock(1000);
    comparisons[1]?.resolve();
    await flushPromises();
    const asked = SaveUserDataRequestQueue.appendRequest(post('b'));
    await flushPromises();
    expect(sent()).toEqual(['b with 0']);
    await answer();
    await asked;
  });

  test('sends requests at most 3 s after the server works again, even after 40 s of failures', async () => {
    let isServerBack = false;
    const queryLatestUserData = () => (isServerBack ? Promise.resolve() : Promise.reject(new Error('no answer')));
    Object.assign(save, { queryLatestUserData });
    // This comparison began with the stub of `beforeEach`, so it must be rejected by hand. Later
    // ones use the new function.
    comparisons[0]?.reject(new Error('no answer'));
    // Shows that the pause between attempts stays short. If it doubled from 1 s without a limit,
    // attempts would come after 1, 3, 7, 15, 31 and 63 s, and at 40 s the next would be 23 s away.
    for (let second = 0; second < 40; second++) await advanceClock(1000);
    isServerBack = true;
    const asked = SaveUserDataRequestQueue.appendRequest(post('a'));
    await advanceClock(3000);
    expect(sent()).toEqual(['a with 0']);
    await answer();
    await asked;
  });
});
