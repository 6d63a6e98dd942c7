/*
 * Starts one game server and plays ticket claims, the draw, the prize claim and the mailed prize
 * against it. The tests share this server and its clock, which they only move forward, so the
 * events are set up anew before each test and each test joins with a new player. Requests go
 * through `TestPlayer`, and the results are checked in the replies and in the player's save. The
 * variable `luck` replaces randomness, so a test decides the outcome of a draw before it triggers
 * one.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { type Loose, make } from '#schema/codec';
import {
  EnActivityType,
  EnValentineLevelType as Kind,
  NcLevelTicketValentineSchema,
  NcReceiveRewardValentineSchema,
  NcShowTicketValentineSchema,
  NsShowTicketValentineSchema,
  type UserData,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
let luck = 0;
/**
 * The function reads `luck` at each call, so a test can change the random number while the server
 * is running.
 */
const server = new GameServer({ dataFolder: folder, playMoney: true, random: () => luck });

beforeAll(() => server.start());
// The server has to stop before its data folder is deleted.
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

const [EVENT, RAFFLE, ROOM] = ['5001', '5201', '1069001'];
const DAY = 86_400;
/**
 * Resource types by which `amount` finds an entry in the save.
 */
const TICKETS = 37;
const POWER = 1;

// Times are relative to the server's clock, because earlier tests may have moved it by days. Both
// events are already running. The event that gives tickets is shown until day 2. The raffle ends
// on day 3, is shown until day 5, and names that event in its parameter.
beforeEach(() => {
  luck = 0;
  const now = server.world.clock.now();
  const run = (activityId: string, type: EnActivityType, play: number, show: number, activityParam: string) => ({
    activityId,
    type,
    activityParam,
    startTime: now - 100,
    startShowTime: now - 100,
    endTime: now + play * DAY,
    endShowTime: now + show * DAY,
    activityName: '',
    activityDesc: '',
  });
  server.world.events = [
    run(EVENT, EnActivityType.ACTIVITY_TYPE_LOVER, 1, 2, ROOM),
    run(RAFFLE, EnActivityType.ACTIVITY_TYPE_RAFFLE, 3, 5, EVENT),
  ];
});

/** A save with six levels of the pass and one piece of furniture. */
const lover = (more: Loose<UserData> = {}): Loose<UserData> => ({
  playerData: { level: 20 },
  passCardData: { passCardDatas: [{ activityId: EVENT, levels: 6, exp: 300 }] },
  actSceneData: { datas: [{ roomId: ROOM, unlockObjects: ['1090001'] }] },
  ...more,
});
const ask = (levelType: Kind, level: readonly string[], saveData: object) =>
  make(NcLevelTicketValentineSchema, { activityId: Number(EVENT), list: [{ levelType, level: [...level] }], saveData });
/**
 * Returns the number of tickets and the prize level, which is -1 as long as nothing is drawn.
 */
const show = async (player: TestPlayer) => {
  const news = partOf(
    await player.sendRequest(make(NcShowTicketValentineSchema, { activityId: RAFFLE })),
    NsShowTicketValentineSchema,
  );
  return [news.ticketList.length, news.rewardLevel];
};
const codeOf = (reply: Awaited<ReturnType<TestPlayer['sendRequest']>>) => reply?.bodies[0]?.errCode;
const amount = async (player: TestPlayer, type: number) =>
  (await player.save()).data?.resourceData?.resMap.find((each) => each.type === type)?.value ?? 0;

// The save has six levels, so the pass rows with index 0 to 5 are reached. One built piece of
// furniture counts as two, which is enough for reward 0 but not for reward 1. A level that is
// listed twice counts once.
test.each([
  ['a level with a ticket', Kind.VALENTINE_LEVEL_NORMAL_PASS, ['2190002'], 1],
  ['several levels, one of them twice', Kind.VALENTINE_LEVEL_NORMAL_PASS, ['2190002', '2190005', '2190002'], 2],
  ['the next piece of furniture', Kind.VALENTINE_LEVEL_BUILD, ['0'], 1],
  ['a level without a ticket', Kind.VALENTINE_LEVEL_NORMAL_PASS, ['2190001'], Code.CODE_INVALID_REWARD],
  ['an unknown level', Kind.VALENTINE_LEVEL_NORMAL_PASS, ['7'], Code.CODE_INVALID_REWARD],
  ['a level that is not reached', Kind.VALENTINE_LEVEL_NORMAL_PASS, ['2190008'], Code.CODE_INVALID_PARAM],
  ['a track that the player has not bought', Kind.VALENTINE_LEVEL_HEIGHT_PASS, ['2190002'], Code.CODE_INVALID_PARAM],
  ['a piece of furniture that is not built', Kind.VALENTINE_LEVEL_BUILD, ['1'], Code.CODE_INVALID_PARAM],
])('answers a claim for tickets: %s', async (_what, kind, levels, expected) => {
  const player = await new TestPlayer(server.address).join();
  const code = codeOf(await player.sendRequest(ask(kind, levels, uploadOf(1, lover()))));
  const tickets = await amount(player, TICKETS);
  // A successful claim has no error code, so the number of tickets is compared. A refused claim is
  // compared by its code, and the next line checks that it left no tickets.
  expect(code || tickets).toBe(expected);
  expect(await show(player)).toEqual([tickets, -1]);
});

test('grants the tickets of a level once, even if the response was lost', async () => {
  const player = await new TestPlayer(server.address).join();
  // Both requests upload the same save, which doesn't contain the tickets yet. The second must be
  // refused by what the server itself remembers.
  const wish = () => player.sendRequest(ask(Kind.VALENTINE_LEVEL_NORMAL_PASS, ['2190002'], uploadOf(1, lover())));
  expect(codeOf(await wish())).toBeFalsy();
  expect(codeOf(await wish())).toBe(Code.CODE_GOT_REWARD);
  expect([await amount(player, TICKETS), ...(await show(player))]).toEqual([1, 1, -1]);
});

test.each([
  [0, 3, 40],
  [0.9, 0, 0],
])('draws the prize after the event and grants it once (random number %f)', async (drawn, result, energy) => {
  const player = await new TestPlayer(server.address).join();
  await player.sendRequest(ask(Kind.VALENTINE_LEVEL_NORMAL_PASS, ['2190002', '2190005'], uploadOf(1, lover())));
  const claim = async (version: number) =>
    codeOf(
      await player.sendRequest(
        make(NcReceiveRewardValentineSchema, {
          activityId: RAFFLE,
          saveData: uploadOf(version, {}),
        }),
      ),
    );
  expect(await claim(3)).toBe(Code.CODE_INVALID_REWARD);
  // Half a day after the raffle's end, but still in the time in which it is shown.
  server.controls.forwardClock(3.5 * DAY);
  luck = drawn;
  expect(await show(player)).toEqual([2, result]);
  // Turns 0 into 0.9 and 0.9 into 0. A second draw would now have the opposite result, so an
  // unchanged answer proves that the first one was stored.
  luck = 0.9 - drawn;
  expect(await show(player)).toEqual([2, result]);
  const before = await amount(player, POWER);
  expect(await claim(4)).toBe(result ? 0 : Code.CODE_INVALID_REWARD);
  expect((await amount(player, POWER)) - before).toBe(energy);
  expect(await claim(6)).toBe(result ? Code.CODE_GOT_REWARD : Code.CODE_INVALID_REWARD);
});

test('refuses tickets when the event has disappeared', async () => {
  const player = await new TestPlayer(server.address).join();
  // The event is no longer shown after 2 days, while the raffle still runs until day 3.
  server.controls.forwardClock(2.5 * DAY);
  const late = await player.sendRequest(ask(Kind.VALENTINE_LEVEL_NORMAL_PASS, ['2190002'], uploadOf(1, lover())));
  expect(codeOf(late)).toBe(Code.CODE_ACTIVITY_END);
});

test('sends the prize by mail, once, to a player who was away', async () => {
  const player = await new TestPlayer(server.address).join();
  await player.sendRequest(ask(Kind.VALENTINE_LEVEL_NORMAL_PASS, ['2190002', '2190005'], uploadOf(1, lover())));
  let account = server.accounts.find(player.uid) ?? expect.fail('no account');
  const prizes = () => {
    // Keeps the returned account, so that the second visit starts from the result of the first.
    // Otherwise the test couldn't notice a mail that is sent twice.
    account = server.rankings.withLoginUpdates(account);
    return account.social.mails.filter(({ title }) => title.includes('奖券')).map(({ rewards }) => rewards[0]?.amount);
  };
  server.controls.forwardClock(3.5 * DAY);
  expect(prizes()).toEqual([]);
  // Now 5.5 days have passed and the raffle is no longer shown, so the prize of 40 comes by mail
  // although the player never asked for the draw.
  server.controls.forwardClock(2 * DAY);
  for (let visit = 0; visit < 2; visit++) expect(prizes()).toEqual([40]);
});
