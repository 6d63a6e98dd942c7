/*
 * Starts a real GameServer on a temporary folder for each test and talks to it with TestPlayer
 * clients, by WebSocket and by HTTP. A test usually logs a guest in, puts the server into some
 * situation through `server.controls`, sends requests and then checks the error codes, the save,
 * the synchronized state or the files. `folder`, `lines` and `server` are shared and replaced
 * before each test, so the helpers that use them must be called inside a test. After each test,
 * the log must contain neither an error nor the token of an account.
 */
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Client, Room } from 'colyseus.js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EnErrorCode } from '#schema/apiMsg';
import { encode, type Loose, make } from '#schema/codec';
import {
  EnMid,
  NcMessageSchema,
  NcReceiveActivityRankRewardSchema,
  type NcUserSaveData,
  NcUserSaveDataSchema,
  NsReceiveActivityRankRewardSchema,
  NsUserSaveDataSchema,
  UserDataSchema,
} from '#schema/pb';
import { GameServer } from './GameServer';
import { digestOfServed } from './save/digestOf';
import { md5 } from './sign';
import { eventually } from './testing/eventually';
import { partOf, TestPlayer, uploadOf } from './testing/TestPlayer';

let folder: string;
let lines: string[];
let server: GameServer;
/**
 * Errors go into the same list as other lines. The prefix lets `afterEach` find them.
 */
const log = { info: (line: string) => lines.push(line), error: (line: string) => lines.push(`ERROR ${line}`) };
const guest = () => new TestPlayer(server.address).join();
/**
 * Reads the contents as well as the names, so that comparing two results shows whether a request
 * has changed any account file.
 */
const disk = () =>
  readdirSync(join(folder, 'accounts')).map((name) => [name, readFileSync(join(folder, 'accounts', name), 'utf8')]);

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  lines = [];
  // An unnoticed cut through `controls.cutConnection` uses `lossDetectionMs`, so 600 ms keeps the
  // waiting for the detection short.
  server = new GameServer({ dataFolder: folder, log, trustChannels: true, lossDetectionMs: 600 });
  await server.start();
});
afterEach(async () => {
  // Collected while the server still runs, and compared with the log at the end, so that lines
  // written during the stop are searched too.
  const credentials = server.accounts.all().map(({ token }) => token);
  // The server must stop before its folder is removed. A later write into the missing folder would
  // fail, and Disk would log it as an error.
  await server.stop();
  rmSync(folder, { recursive: true });
  expect(lines.filter((line) => line.startsWith('ERROR'))).toEqual([]);
  expect(credentials.filter((token) => lines.join('\n').includes(token))).toEqual([]);
});

/**
 * A settled ranking without its `sRecordId`, which each test adds. Claiming its reward adds 20 to
 * the resource of type 1 in the tests below.
 */
const settlement = { activityType: 40, rankType: 2, rank: 1, score: 9, propsId: '1200101' };
/**
 * Save data with a single resource, the one of type 1. Other parts are absent, so an upload of it
 * leaves them as they are on the server.
 */
const energy = (value: number) => ({ resourceData: { resMap: [{ type: 1, value }] } });

test('creates an account with an empty save for a guest, and tells the time', async () => {
  const player = await guest();
  expect(player.state?.player.userInfo.isNew).toBe(true);
  const { version, data } = await player.save();
  expect(version).toBe(0);
  expect(data).toEqual(make(UserDataSchema, { playerData: { watchedStory: true } }));
  // A request without a message, account or signature is still answered. The response has no
  // bodies, only the time.
  const heartbeat = await player.sendRequest(EnMid.MID_UNKNOWN, { uid: undefined, sign: undefined });
  expect(heartbeat?.bodies).toEqual([]);
  // A precision of -1 accepts a difference of less than 5 seconds.
  expect(heartbeat?.sTime).toBeCloseTo(Date.now() / 1000, -1);
});

test('replaces the uploaded parts of a save and returns the others unchanged', async () => {
  const player = await guest();
  const playerData = { userId: player.uid, userToken: player.token, isNew: true };
  await player.sendRequest(uploadOf(1, { playerData, ...energy(0), signInData: { activityId: 'a' } }));
  expect(partOf(await player.sendRequest(uploadOf(2, energy(7))), NsUserSaveDataSchema)).toBeDefined();
  const { version, data } = await player.save();
  // The version and the 7 come from the second upload, the activity id from the first one, because
  // the second did not contain that part.
  expect([version, data?.resourceData?.resMap[0]?.value, data?.signInData?.activityId]).toEqual([2, 7, 'a']);
  expect(data?.playerData).toMatchObject(playerData);
  // Part 24 is in `validData` but has no content, so the server empties it.
  await player.sendRequest(uploadOf(3, {}, { validData: [24] }));
  expect((await player.save()).data?.signInData?.activityId).toBeUndefined();
});

test('logs a player in with a ticket after a restart of the server', async () => {
  const player = await guest();
  const upload = await player.completeUpload(uploadOf(4, energy(0)));
  await player.sendRequest(upload);
  const { uid, token, room } = player;
  await server.restart();
  // Colyseus reports 4212 if no room has the id in the token, and 4214 if the room exists but does
  // not let this token in. The restart has removed the room, so only a new login helps.
  await expect(player.rejoin(room?.reconnectionToken)).rejects.toMatchObject({ code: 4212 });
  // The new client knows only the uid and the token, not the old room.
  const back = Object.assign(new TestPlayer(server.address), { uid, token });
  await back.join();
  expect(back.uid).toBe(uid);
  expect(back.state?.player).toMatchObject({ userInfo: { isNew: false }, userDataSnapshotMd5: upload.nowSign });
  // The 0 must come back as a value. If it were lost on the way to the disk, this would be
  // undefined.
  expect((await back.save()).data?.resourceData?.resMap[0]?.value).toBe(0);
});

test('resumes a session as soon as the connection loss is detected', async () => {
  const player = await guest();
  const { uid, room } = player;
  server.controls.cutConnection(uid, true);
  await player.left;
  // The server has not noticed the loss yet and still counts the old connection as present, so the
  // room refuses the return.
  await expect(player.rejoin()).rejects.toMatchObject({ code: 4214 });
  // Repeats the attempt until the loss is detected. The token comes from `room`, which was read
  // before the connection was cut.
  await eventually(() => player.rejoin(room?.reconnectionToken));
  expect(player.uid).toBe(uid);
  // The client has a new token now.
  server.controls.cutConnection(uid);
  await player.left;
  // `room` is still the object of the first connection, so its token was used up by the first
  // return. The current token of the player works in the next line.
  await expect(player.rejoin(room?.reconnectionToken)).rejects.toMatchObject({ code: 4214 });
  await player.rejoin();
  expect((await player.save()).version).toBe(0);
});

test('ends a session if the connection is lost before the client has confirmed its return', async () => {
  const player = await guest();
  server.controls.cutConnection(player.uid);
  await player.left;
  const client = new Client(`ws://${server.address}`);
  // Swallows the first message that the returning client receives, which is the one that it would
  // confirm. The cast is needed because the method is not public in the types. Later messages
  // reach the original method again.
  const hold = vi.spyOn(Room.prototype as unknown as { onMessageCallback(): void }, 'onMessageCallback');
  const answered = new Promise<Room>((resolve) => {
    hold.mockImplementationOnce(function (this: unknown) {
      resolve(this as Room);
    });
  });
  // Not awaited, because the client never finishes joining without the swallowed message. The
  // empty handler keeps a rejection from failing the test run.
  client.reconnect(player.room?.reconnectionToken ?? '').catch(() => {});
  (await answered).connection.close();
  // Needs repeated attempts, because the server closes the room some time after the connection is
  // lost. 4212 shows that the room is gone, not just occupied.
  await eventually(() => expect(player.rejoin()).rejects.toMatchObject({ code: 4212 }));
  expect((await player.join()).uid).toBe(player.uid);
});

/**
 * A client with the same account but without a room, like a second device of the player.
 */
const secondClientOf = ({ uid, token }: TestPlayer) => Object.assign(new TestPlayer(server.address), { uid, token });

test('removes the timers of a lost session when the player logs in again', async () => {
  const waits = () => process.getActiveResourcesInfo().filter((kind) => kind === 'Timeout').length;
  const player = await guest();
  const before = waits();
  // If each of the 20 rounds left one timer behind, the count would rise by about 20 and miss the
  // limit of 10 below. The margin allows for timers that belong to the current connection.
  for (let time = 0; time < 20; time++) {
    server.controls.cutConnection(player.uid);
    await player.left;
    await player.join();
  }
  await eventually(() => expect(waits()).toBeLessThan(before + 10));
});

test('updates the state when the player returns', async () => {
  const player = await guest();
  player.room?.connection.close();
  await player.left;
  // Gives the server time to notice the closed connection, so that the ranking is settled while no
  // client is there to receive the change.
  await new Promise((resolve) => setTimeout(resolve, 150));
  server.controls.settleRanking(player.uid, { ...settlement, sRecordId: 'r1' });
  await new Promise((resolve) => setTimeout(resolve, 150));
  await player.rejoin();
  expect(player.state?.player).toMatchObject({
    rankSettleRecordList: [{ sRecordId: 'r1' }],
  });
});

test('moves the session to another device when the player logs in there', async () => {
  const first = await guest();
  const old = first.room;
  const second = secondClientOf(first);
  // Knowing the token is not enough while the first device is still connected. Only the login in
  // the next step moves the session.
  await expect(second.rejoin(old?.reconnectionToken), 'without a login').rejects.toMatchObject({ code: 4214 });
  await second.join();
  // `left` resolves with the code with which the connection was closed, and the game can tell from
  // it why it was disconnected.
  expect(await first.left).toBe(EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE);
  // The same room id shows that the second device has taken over the existing session and that no
  // new room was created.
  expect([second.room?.roomId, (await second.save()).version]).toEqual([old?.roomId, 0]);
  await expect(first.rejoin(old?.reconnectionToken)).rejects.toMatchObject({ code: 4214 });
});

test('refuses invalid logins with the codes that the game expects', async () => {
  const { uid, token } = await guest();
  // With an empty `account`, the client has neither uid nor token, so the result depends on
  // `options` alone.
  const join = (account: object, options: object = {}) =>
    Object.assign(new TestPlayer(server.address), account).join(options);
  await expect(join({}, { type: 1 })).rejects.toMatchObject({ code: EnErrorCode.CODE_INVALID_TOKEN });
  await expect(join({ uid, token: 'guessed' })).rejects.toMatchObject({ code: EnErrorCode.CODE_INVALID_TOKEN });
  await expect(join({}, { type: 11, data: { playerId: '', nickname: 'Mei' } })).rejects.toMatchObject({
    code: EnErrorCode.CODE_INVALID_PARAM,
  });
  await expect(join({}, { vPb: 6 })).rejects.toMatchObject({ code: EnErrorCode.CODE_INVALID_PB_VERSION });
  // The text of the ban reaches the client unchanged as the message of the error.
  server.controls.ban(uid, { code: EnErrorCode.CODE_ACCOUNT_AUTO_BAN, text: `${uid}_60` });
  await expect(join({ uid, token })).rejects.toMatchObject({
    code: EnErrorCode.CODE_ACCOUNT_AUTO_BAN,
    message: `${uid}_60`,
  });
  // Without a text, the message is the uid of the player.
  server.controls.ban(uid, { code: EnErrorCode.CODE_ACCOUNT_IS_BAN, text: '' });
  await expect(join({ uid, token })).rejects.toMatchObject({ code: EnErrorCode.CODE_ACCOUNT_IS_BAN, message: uid });
});

test('ends the session of a player who is banned', async () => {
  const player = await guest();
  server.controls.ban(player.uid, { code: EnErrorCode.CODE_ACCOUNT_IS_BAN, text: '' });
  await player.left;
  // A ban closes the room and not only the connection, so the session cannot be resumed even with
  // a valid token.
  await expect(player.rejoin()).rejects.toMatchObject({ code: 4212 });
});

test('finds the account of a channel player again', async () => {
  // Each call uses a new client without uid and token, so only the `openId` can lead to the same
  // account.
  const join = (openId: string) => new TestPlayer(server.address).join({ type: 5, data: { openId } });
  const { uid } = await join('somebody');
  expect((await join('somebody')).uid).toBe(uid);
  expect((await join('somebody else')).uid).not.toBe(uid);
});

test('refuses invalid requests and changes nothing', async () => {
  const other = await guest();
  const player = await guest();
  await player.sendRequest(uploadOf(5, energy(1)));
  // Taken after version 5 is stored. All requests below must leave these files exactly as they
  // are.
  const before = disk();
  const upload = uploadOf(6, energy(99));
  // The head is signed correctly, but for the other account and with its token. The request is
  // refused because it arrives on the connection of `player`.
  const foreign = { uid: other.uid, cTime: 7, sign: md5(7, other.uid, 'x', other.token), msgId: 'x' };
  // Uploads version 6 with one deliberate mistake. `validData` goes in before the upload is
  // completed, so that the rest of the message fits it. The other fields replace values
  // afterwards, so that they contradict the rest.
  const save = async (data: Parameters<typeof uploadOf>[1], { validData, ...more }: Loose<NcUserSaveData> = {}) => {
    const complete = await player.completeUpload(uploadOf(6, data, validData && { validData }));
    return player.requestErrorCode(make(NcUserSaveDataSchema, { ...complete, ...more }));
  };
  // The requests run one after the other while this list is built. As each is refused, the next
  // one is still compared with version 5.
  const cases: [string, number | undefined, EnErrorCode][] = [
    ['wrong sign', await player.requestErrorCode(upload, { sign: '0'.repeat(32) }), EnErrorCode.CODE_INVALID_TOKEN],
    ['no sign', await player.requestErrorCode(upload, { sign: undefined }), EnErrorCode.CODE_INVALID_TOKEN],
    ['foreign account', await player.requestErrorCode(upload, foreign), EnErrorCode.CODE_INVALID_TOKEN],
    ['no such account', await player.requestErrorCode(upload, { uid: '../1' }), EnErrorCode.CODE_INVALID_TOKEN],
    ['unknown id', await player.requestErrorCode(99999 as EnMid), EnErrorCode.CODE_INVALID_PROTOCOL],
    ['same version', await save(energy(99), { version: 5 }), EnErrorCode.CODE_INVALID_USER_DATA_VERSION],
    ['version far ahead', await save(energy(99), { version: 2 ** 31 - 1 }), EnErrorCode.CODE_INVALID_USER_DATA_VERSION],
    ['based on an old version', await save(energy(99), { preVersion: 4 }), EnErrorCode.CODE_INVALID_USER_DATA_VERSION],
    ['based on another save', await save(energy(99), { preSign: 'a' }), EnErrorCode.CODE_INVALID_SYNC_STATE],
    ['damaged on the way', await save(energy(99), { nowSign: 'a' }), EnErrorCode.CODE_DATA_VERIFY_FAIL],
    ['reserved part', await save(energy(99), { validData: [15] }), EnErrorCode.CODE_INVALID_PARAM],
    ['unknown part', await save(energy(99), { validData: [4, 42] }), EnErrorCode.CODE_INVALID_PARAM],
    ['debts', await save(energy(-5)), EnErrorCode.CODE_INVALID_PARAM],
    ['riches', await save(energy(2 ** 31 - 1)), EnErrorCode.CODE_INVALID_PARAM],
    ['no number', await save(energy(Number.POSITIVE_INFINITY)), EnErrorCode.CODE_INVALID_PARAM],
    ['a huge save', await save({ taskData: { roseTaskId: 'x'.repeat(500_000) } }), EnErrorCode.CODE_INVALID_PARAM],
  ];
  for (const [name, code, expected] of cases) expect(code, name).toBe(expected);
  const broken = make(NcMessageSchema, player.request(upload));
  // Two bytes of 255 start a number whose end is missing, so the body cannot be decoded as
  // protobuf.
  if (broken.body) broken.body.body = new Uint8Array([255, 255]);
  expect((await player.send(encode(NcMessageSchema, broken), broken.head?.msgId ?? ''))?.bodies[0]?.errCode).toBe(
    EnErrorCode.CODE_INVALID_PARAM,
  );
  // These bytes are not a valid message. The save in the next line shows that the session goes on
  // after them.
  player.room?.sendBytes(1, [1, 2, 3]);
  expect((await player.save()).version).toBe(5);
  expect(disk()).toEqual(before);
  // A message above the size limit closes the connection and changes nothing.
  player.room?.sendBytes(1, new ArrayBuffer(3 * 1024 * 1024));
  await player.left;
  expect(disk()).toEqual(before);
});

/**
 * Builds a claim that carries an upload of version 1. The reward is added to the uploaded save, so
 * `value` is the amount before the reward.
 */
const claim = async (player: TestPlayer, sRecordId: string, value: number) => {
  const saveData = await player.completeUpload(uploadOf(1, energy(value)));
  return make(NcReceiveActivityRankRewardSchema, { sRecordId, saveData });
};

test('grants a reward once, even if the response was lost', async () => {
  const player = await guest();
  server.controls.settleRanking(player.uid, { ...settlement, sRecordId: 'r1' });
  const request = await claim(player, 'r1', 5);
  server.controls.loseNextResponse();
  // The spy still calls the real method, so the response is really lost.
  const sendResponse = vi.spyOn(server.faults, 'sendResponse');
  const onResponse = vi.fn();
  // Not awaited, because no response will come.
  void player.sendRequest(request).then(onResponse);
  // Waits until the claim has used up the loss. Otherwise, the response to the next request could
  // be lost instead.
  await eventually(() => expect(sendResponse).toHaveBeenCalled());
  expect((await player.save()).data?.resourceData?.resMap[0]?.value).toBe(25);
  expect(onResponse).not.toHaveBeenCalled();
  // The record r1 has been claimed and r2 never existed, which the server answers with different
  // codes. Neither attempt may change the 25.
  expect(await player.requestErrorCode(await claim(player, 'r1', 25))).toBe(EnErrorCode.CODE_GOT_REWARD);
  expect(await player.requestErrorCode(await claim(player, 'r2', 25))).toBe(EnErrorCode.CODE_INVALID_REWARD);
  expect((await player.save()).data?.resourceData?.resMap[0]?.value).toBe(25);
  // The state is synchronized separately from the responses, so it may arrive a little later.
  await expect.poll(() => player.state?.player.rankSettleRecordList).toEqual([]);
});

test('accepts uploads after a granted reward only from the device that has received the response', async () => {
  const [phone, tablet] = [await guest(), new TestPlayer(server.address)];
  const first = await phone.completeUpload(uploadOf(1, energy(5)));
  await phone.sendRequest(first);
  Object.assign(tablet, { uid: phone.uid, token: phone.token });
  // The login moves the session from the phone to the tablet. The phone still knows version 1 as
  // its latest save.
  await tablet.join();
  server.controls.settleRanking(tablet.uid, { ...settlement, sRecordId: 'r1' });
  const upload = await tablet.completeUpload(uploadOf(2, energy(6)));
  const response = await tablet.sendRequest(
    make(NcReceiveActivityRankRewardSchema, { sRecordId: 'r1', saveData: upload }),
  );
  const { change } = partOf(response, NsReceiveActivityRankRewardSchema);
  // The upload was version 2 with 6, and the grant makes version 3 of it: 6 + 20 = 26.
  expect(change).toMatchObject({ version: 3, changes: [{ itemType: 1, itemId: '1', amount: 26, changeAmount: 20 }] });
  const next = await tablet.completeUpload(uploadOf(4, energy(26)));
  // Sends version 4 with a chosen predecessor: the digest and the version of the given upload
  // become `preSign` and `preVersion`.
  const uploadAfter = ({ nowSign: preSign, version: preVersion }: NcUserSaveData) =>
    tablet.requestErrorCode(make(NcUserSaveDataSchema, { ...next, preSign, preVersion }));
  expect(await uploadAfter(first)).toBe(EnErrorCode.CODE_INVALID_USER_DATA_VERSION);
  // After a grant, the client names version 3 from the response, but the digest of its own upload
  // of version 2. An error code of 0 means that the upload is accepted.
  expect(await uploadAfter({ ...upload, version: 3 })).toBe(0);
});

test('accepts the save of a device that was offline for hours while another one uploaded', async () => {
  const player = await guest();
  await player.sendRequest(uploadOf(1, energy(5)));
  server.controls.forwardClock(86_400);
  await player.sendRequest(uploadOf(2, energy(5)));
  // The jump from 2 to 20,000 is accepted although version 2 was stored just before. The jump to
  // 1,000,000 is too far.
  expect(await player.requestErrorCode(uploadOf(20_000, energy(9)))).toBe(0);
  const code = await player.requestErrorCode(uploadOf(1_000_000, energy(9)));
  expect(code).toBe(EnErrorCode.CODE_INVALID_USER_DATA_VERSION);
});

test('handles a repeated request only once', async () => {
  const player = await guest();
  server.controls.settleRanking(player.uid, { ...settlement, sRecordId: 'r1' });
  const request = player.request(await claim(player, 'r1', 5));
  const bytes = encode(NcMessageSchema, request);
  const first = await player.send(bytes, request.head?.msgId ?? '');
  // Sends the same bytes with the same `msgId`. A second handling would be refused as already
  // claimed, so equal bodies show that the first response is repeated.
  const again = await player.send(bytes, request.head?.msgId ?? '');
  expect(again?.bodies).toEqual(first?.bodies);
  expect((await player.save()).data?.resourceData?.resMap[0]?.value).toBe(25);
});

test('refuses and delays requests, pushes messages and moves the clock through `controls`', async () => {
  const player = await guest();
  // The refusal waits for an upload. The request in the next line has another id, so it passes and
  // leaves the refusal in the list.
  server.controls.refuseNext(EnErrorCode.CODE_INVALID_SYNC_STATE, EnMid.MID_NC_USER_SAVE_DATA);
  expect((await player.save()).version).toBe(0);
  expect(await player.requestErrorCode(uploadOf(1, energy(1)))).toBe(EnErrorCode.CODE_INVALID_SYNC_STATE);
  server.controls.holdResponses();
  const held = player.save();
  // The timer resolves with 'held' after 100 ms and wins the race, because the response is kept
  // back.
  expect(await Promise.race([held, new Promise((resolve) => setTimeout(resolve, 100, 'held'))])).toBe('held');
  server.controls.releaseResponses();
  expect((await held).version).toBe(0);
  const before = (await player.sendRequest(EnMid.MID_UNKNOWN))?.sTime ?? 0;
  server.controls.forwardClock(86_400);
  expect((await player.sendRequest(EnMid.MID_UNKNOWN))?.sTime).toBeGreaterThanOrEqual(before + 86_400);
  // Also pushes a message to the open page, which is checked at the end of this test.
  server.controls.giveGoods(player.uid, { 2: 5 });
  const digest = player.state?.gameEexcelConfig.configDataSnapshotMd5;
  server.controls.setTables({ packs: [{ id: '30016', unlockprice: 9 }] });
  await player.save();
  await expect.poll(() => player.state?.gameEexcelConfig.configDataSnapshotMd5).not.toBe(digest);
  const push = partOf(player.pushes[0], NsUserSaveDataSchema);
  const { data } = await player.save();
  expect(data?.resourceData?.resMap[0]).toMatchObject({ type: 2, value: 5 });
  // The push contains no save data, only the digest of the save that the server now serves. The
  // game must fetch the save itself.
  expect(push.sign).toBe(data && digestOfServed(data));
});

test('answers signed requests over HTTP with signed responses', async () => {
  const player = await guest();
  // Sends a request by HTTP and calculates the signature of the response again from its times, the
  // uid, the id of the request and the token.
  const post = async (message: Parameters<TestPlayer['request']>[0], head = {}) => {
    const request = player.request(message, head);
    const reply = await player.post(request);
    const signed = md5(reply.cTime, reply.sTime, player.uid, request.head?.msgId ?? '', player.token);
    return { bodies: reply.bodies, isSigned: reply.sign === signed };
  };
  // The device's clock is now a day behind. The server learns this from `save`, which uses the server room.
  server.controls.forwardClock(86_400);
  const upload = await player.completeUpload(uploadOf(8, energy(3)));
  expect(await post(upload)).toMatchObject({ bodies: [{ code: 0 }], isSigned: true });
  // The version is lowered after the upload is completed. 7 is below the stored 8, so the server
  // refuses it, but the request itself is signed correctly and the refusal is signed too.
  const old = { ...(await player.completeUpload(upload)), version: 7 };
  expect(await post(old)).toMatchObject({ bodies: [{ code: 4524 }], isSigned: true });
  // The response to a wrong signature is not signed. Otherwise an attacker could get a valid signature.
  expect(await post(uploadOf(9, energy(9)), { sign: 'x' })).toMatchObject({
    bodies: [{ code: 4505 }],
    isSigned: false,
  });
  expect((await post(EnMid.MID_NC_USER_DATA)).bodies[0]?.mid).toBe(EnMid.MID_NS_USER_DATA);
  expect((await player.save()).version).toBe(8);
  const huge = await fetch(`http://${server.address}/api`, { method: 'POST', body: 'a'.repeat(5_000_000) });
  // 413 is the HTTP status for a body that is too large.
  expect(huge.status).toBe(413);
});

test('logs requests, and stores the moved clock', async () => {
  await (await guest()).sendRequest(uploadOf(1, energy(1)));
  expect(lines.join('\n')).toContain('MID_NC_USER_SAVE_DATA');
  server.controls.forwardClock(1);
  // The file is written in the background, so it may not exist yet when `forwardClock` returns.
  await eventually(() => expect(existsSync(join(folder, 'world.json'))).toBe(true));
});
