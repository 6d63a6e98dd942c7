/*
 * Sends requests as guests to one real server and checks the handlers for reminders and for
 * letters to referred players. The server's time source is fixed, so time passes only where a test
 * moves the clock forward. Both tests share that clock, but each joins with its own new guest.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { make } from '#schema/codec';
import {
  EnMid,
  NcDiversionMessageSchema,
  NcWxSubscribeMessageSchema,
  NsEmailListSchema,
  NsWxSubscribeMessageDataSchema,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { partOf, TestPlayer } from '../testing/TestPlayer';

/**
 * Months count from 0, so this is 04:00 UTC on 1 March 2027, which is noon at UTC+8.
 */
const NOON = Date.UTC(2027, 2, 1, 4);
const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder, now: () => NOON });
const guest = () => new TestPlayer(server.address).join();

beforeAll(() => server.start());
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

test('counts a reminder as sent when its time has come, if the player has agreed to it', async () => {
  const player = await guest();
  const note = (remindTime: number, isWxSubscribe = false) =>
    player.sendRequest(make(NcWxSubscribeMessageSchema, { list: [{ messageType: 1, remindTime, isWxSubscribe }] }));
  // Reading is not passive: the request also counts a due reminder as sent and stores the result.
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
  // The time has come, but the player has agreed to nothing, so no message is counted.
  expect(await counts()).toEqual([0, 0]);
  // A time of 0 plans nothing. This request only raises the number of agreed messages from 0 to 1.
  await note(0, true);
  await note(soon());
  expect(await counts()).toEqual([1, 0]);
  server.controls.forwardClock(601);
  // The first read uses up the agreed message and resets the planned time to 0, so the second must
  // not count it again.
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
  // The second request must add nothing, because the account remembers which letters it got.
  for (let i = 0; i < 2; i++) await player.sendRequest(make(NcDiversionMessageSchema, { diversionAppId: 'drama' }));
  expect(await greetings()).toBe(1);
});
