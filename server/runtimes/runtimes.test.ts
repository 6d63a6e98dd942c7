import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  NcDecryptWxDataSchema,
  NcDiversionMessageSchema,
  NcPlatformRewardSchema,
  NcWxSubscribeMessageSchema,
  NsEmailListSchema,
  NsPlatformRewardSchema,
  NsWxSubscribeMessageDataSchema,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';

const DAY = 86_400;
const NOON = Date.UTC(2027, 2, 1, 4);
const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder, trustChannels: true, now: () => NOON });
const guest = () => new TestPlayer(server.address).join();

beforeAll(() => server.start());
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

const claim = (id: string) => make(NcPlatformRewardSchema, { id });

test('grants the reward for reminders after all answers, once on all runtimes', async () => {
  const player = await guest();
  await player.sendRequest(uploadOf(1, { userSubscribeData: { subscribeIds: [1, 2, 3, 4, 5] } }));
  expect(await player.requestErrorCode(claim('wechatReminders'))).toBe(Code.CODE_INVALID_REWARD);
  await player.sendRequest(uploadOf(2, { userSubscribeData: { subscribeIds: [1, 2, 3, 4, 5, 6] } }));
  const { change } = partOf(await player.sendRequest(claim('wechatReminders')), NsPlatformRewardSchema);
  expect(change?.changes.map(({ changeAmount }) => changeAmount)).toEqual([50]);
  expect((await player.save()).data?.userSubscribeData?.gotSubscribeReward).toBe(true);
  expect(await player.requestErrorCode(claim('wechatReminders'))).toBe(Code.CODE_GOT_REWARD);
  expect(await player.requestErrorCode(claim('douyinReminders'))).toBe(Code.CODE_GOT_REWARD);
  expect(await player.requestErrorCode(claim('constructor'))).toBe(Code.CODE_INVALID_PARAM);
});

test.each(['douyinSidebar', 'coupons'])('grants %s once, even if the save does not contain the claim', async (id) => {
  const player = await guest();
  expect([await player.requestErrorCode(claim(id)), await player.requestErrorCode(claim(id))]).toEqual([
    0,
    Code.CODE_GOT_REWARD,
  ]);
  const { version } = await player.save();
  await player.sendRequest(uploadOf(version + 1, { playerData: {} }, { preVersion: version }));
  expect(await player.requestErrorCode(claim(id))).toBe(Code.CODE_GOT_REWARD);
});

test('grants tasks of the game club for actions of the same day', async () => {
  const player = await guest();
  const tell = (values: Readonly<Record<number, number>>) => {
    const dataList = Object.entries(values).map(([type, value]) => ({ dataType: { type: Number(type) }, value }));
    const encryptedData = Buffer.from(JSON.stringify({ dataList })).toString('base64');
    return player.requestErrorCode(make(NcDecryptWxDataSchema, { encryptedData }));
  };
  const [joined, liked] = ['club:481001', 'club:481002'];
  expect(await player.requestErrorCode(claim(joined))).toBe(Code.CODE_INVALID_REWARD);
  expect(await player.requestErrorCode(make(NcDecryptWxDataSchema, { encryptedData: 'bm8=' }))).toBe(
    Code.CODE_INVALID_WX_SESSION_KEY,
  );
  expect(await tell({ 1: 1_700_000_000, 4: 2 })).toBe(0);
  expect([await player.requestErrorCode(claim(joined)), await player.requestErrorCode(claim(liked))]).toEqual([
    0,
    Code.CODE_INVALID_REWARD,
  ]);
  await tell({ 1: 1_700_000_000, 4: 3 });
  expect([await player.requestErrorCode(claim(liked)), await player.requestErrorCode(claim(liked))]).toEqual([
    0,
    Code.CODE_GOT_REWARD,
  ]);

  server.controls.forwardClock(DAY);
  const { version } = await player.save();
  await player.sendRequest(uploadOf(version + 1, { circleTasksData: {} }, { preVersion: version }));
  expect(await player.requestErrorCode(claim(liked))).toBe(Code.CODE_INVALID_REWARD);
  await tell({ 1: 1_700_000_000, 4: 3 });
  expect([await player.requestErrorCode(claim(liked)), await player.requestErrorCode(claim(joined))]).toEqual([
    0,
    Code.CODE_GOT_REWARD,
  ]);
});

test('counts a reminder as sent when its time has come, if the player has agreed to it', async () => {
  const player = await guest();
  const note = (remindTime: number, isWxSubscribe = false) =>
    player.sendRequest(make(NcWxSubscribeMessageSchema, { list: [{ messageType: 1, remindTime, isWxSubscribe }] }));
  const counts = async () => {
    const { list } = partOf(
      await player.sendRequest(EnMid.MID_NC_WX_SUBSCRIBE_MESSAGE_DATA),
      NsWxSubscribeMessageDataSchema,
    );
    const energy = list.find(({ messageType }) => messageType === 1);
    return [energy?.remainCount, energy?.sendCount];
  };
  const soon = () => server.world.clock.now() + 600;
  await note(soon());
  server.controls.forwardClock(601);
  expect(await counts()).toEqual([0, 0]);
  await note(0, true);
  await note(soon());
  expect(await counts()).toEqual([1, 0]);
  server.controls.forwardClock(601);
  expect([await counts(), await counts()]).toEqual([
    [0, 1],
    [0, 1],
  ]);
});

test('sends one letter to a new player who came from another app', async () => {
  const player = await guest();
  const greetings = async () => {
    const { emails } = partOf(await player.sendRequest(EnMid.MID_NC_EMAIL_LIST), NsEmailListSchema);
    return emails.filter(({ title }) => title === '远道来的邻居').length;
  };
  await player.sendRequest(make(NcDiversionMessageSchema, { diversionAppId: 'game', diversionUid: '7' }));
  expect(await greetings()).toBe(0);
  for (let i = 0; i < 2; i++) await player.sendRequest(make(NcDiversionMessageSchema, { diversionAppId: 'drama' }));
  expect(await greetings()).toBe(1);
});
