/*
 * Plays the event in which four players break a pot together, and checks which hits count, who
 * gets the last hit and how prizes arrive. Each upload carries the player's total hits in a round
 * and the sticks that are left, and the server weighs one against the other. The helpers build on
 * each other: `guided` finishes the tutorial, and `inRound` claims its prize and joins the first
 * real round. A round must be claimed before the next join opens a new one. All tests move the
 * same clock in `game.now`, which decides when searches end and how many sticks can have been
 * earned.
 */
import { expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  NcHalloweenHitPinataSchema,
  NcHalloweenSearchPinataSchema,
  NcJoinHalloweenSchema,
  NcReceiveHalloweenRewardSchema,
  NcSearchHalloweenSchema,
  NsEmailListSchema,
  NsHalloweenHitPinataSchema,
  NsHalloweenSearchPinataSchema,
  NsReceiveHalloweenRewardSchema,
  NsSearchHalloweenSchema,
  type RankEntry,
} from '#schema/pb';
import { BEGIN, DAY, eventRun } from '../testing/eventRun';
import { sortPlayers } from '../testing/sortPlayers';
import { startTimedServer } from '../testing/startTimedServer';
import { partOf, type TestPlayer } from '../testing/TestPlayer';

const POT = '3801';
const event = eventRun(POT, 38, 2);
const run = { activityId: POT };

/**
 * No tables are replaced here, so the expected numbers, such as 12 hits for the tutorial and 24
 * for round 1, depend on the game's own tables.
 */
const game = startTimedServer(BEGIN + 3600, ({ controls }) => controls.setEvents([event]));

/** An upload with the player's hits in this round and the remaining sticks. */
const saved = (joinCnt: number, score: number, sticks: number) =>
  game.save({
    activityData: { halloweenData: { activityId: POT, joinCnt, score } },
    resourceData: { resMap: [{ type: ResourceType.Hammer, value: sticks }] },
  });
/**
 * The request names no round. The server chooses it, and `look` shows the choice as `joinCnt`.
 */
const join = (player: TestPlayer) => player.requestErrorCode(make(NcJoinHalloweenSchema, run));
const isFull = async (player: TestPlayer) =>
  partOf(await player.sendRequest(make(NcSearchHalloweenSchema, run)), NsSearchHalloweenSchema).state === 1;
const look = async (player: TestPlayer) => {
  const response = await player.sendRequest(make(NcHalloweenSearchPinataSchema, run));
  const pot = partOf(response, NsHalloweenSearchPinataSchema);
  return { ...pot, list: sortPlayers(pot.list) };
};
/**
 * `score` is the total of the round, not the number of new hits. With 10 sticks before, a score of
 * 4 and 6 sticks left mean four hits that are paid for.
 */
const hit = async (player: TestPlayer, round: number, score: number, sticks: number) => {
  const message = make(NcHalloweenHitPinataSchema, { ...run, isRankInfo: true, saveData: saved(round, score, sticks) });
  const { list, remainCount } = partOf(await player.sendRequest(message), NsHalloweenHitPinataSchema);
  return { list: sortPlayers(list), remainCount };
};
const claim = (saveData?: ReturnType<typeof saved>) => make(NcReceiveHalloweenRewardSchema, { ...run, saveData });
const hitsOf = (list: readonly RankEntry[], { uid }: TestPlayer) => list.find(({ userId }) => userId === uid)?.value;
const lastHitter = (list: readonly RankEntry[]) => list.find(({ extraParam }) => extraParam === '1')?.userId;

/** Creates a player who has broken the pot of the tutorial with the free sticks. */
async function guided(): Promise<TestPlayer> {
  const player = await game.createPlayer();
  // The six sticks must be in a save before the hits, because hits are checked against the sticks
  // that have left the save.
  await player.requestErrorCode(saved(0, 0, 6));
  expect([await join(player), await isFull(player)]).toEqual([0, true]);
  game.now += 1;
  await hit(player, 0, 6, 0);
  return player;
}

/** Creates a player in the first round after the tutorial, with this number of sticks. */
async function inRound(sticks: number): Promise<TestPlayer> {
  const player = await guided();
  expect(await player.requestErrorCode(claim())).toBe(0);
  // The new save moves to round 1 with no hits. Without it the save would still report the six
  // hits of round 0.
  await player.requestErrorCode(saved(1, 0, sticks));
  expect([await join(player), await isFull(player)]).toEqual([0, false]);
  // Unlike the tutorial, this round searches for eight seconds. After ten the free seats are
  // taken, and the next player gets another room.
  game.now += 10;
  return player;
}

test("starts the tutorial's pot at once, which breaks with the six free sticks", async () => {
  const player = await game.createPlayer();
  expect(await player.requestErrorCode(make(NcHalloweenSearchPinataSchema, run))).toBe(Code.CODE_ACTIVITY_NOT_JOIN);
  await player.requestErrorCode(saved(0, 0, 6));
  expect([await join(player), await join(player), await isFull(player)]).toEqual([0, 0, true]);
  // The simulated players start with 3, 2 and 1 hits, so 6 of the 12 are left for the player.
  expect(await look(player)).toMatchObject({ joinCnt: 0, maxCount: 12, remainCount: 6 });
  game.now += 1;
  expect([(await hit(player, 0, 5, 1)).remainCount, await player.requestErrorCode(claim())]).toEqual([
    1,
    Code.CODE_INVALID_REWARD,
  ]);
  const { list, remainCount } = await hit(player, 0, 6, 0);
  // Six hits beat 3, 2 and 1, so the player is first and also has the last hit. The prize below
  // therefore joins all three bundles: for taking part, for the last hit and for the place.
  expect([list.length, remainCount, list[0]?.userId, lastHitter(list)]).toEqual([4, 0, player.uid, player.uid]);
  const { change } = partOf(await player.sendRequest(claim()), NsReceiveHalloweenRewardSchema);
  expect(change?.changes).toHaveLength(4);
  expect([
    await player.requestErrorCode(claim()),
    await player.requestErrorCode(make(NcHalloweenSearchPinataSchema, run)),
  ]).toEqual([Code.CODE_GOT_REWARD, Code.CODE_ACTIVITY_NOT_JOIN]);
  expect([await join(player), await isFull(player), (await look(player)).joinCnt]).toEqual([0, false, 1]);
});

test('counts hits only if their sticks have left the save, or can have been earned offline', async () => {
  const player = await inRound(10);
  // The first upload uses 4 sticks for 4 hits. The second reports 20 hits, but only one more stick
  // is gone, so the total is 5. The third belongs to round 0 and changes nothing.
  const counts = [await hit(player, 1, 4, 6), await hit(player, 1, 20, 5), await hit(player, 0, 20, 5)];
  game.now += 50;
  // Two more sticks are gone, which gives 7. The other 3 hits up to 10 are accepted as sticks
  // earned and used in the 50 seconds.
  counts.push(await hit(player, 1, 20, 3));
  expect(counts.map(({ list }) => hitsOf(list, player))).toEqual([4, 5, 5, 10]);
});

test('counts sticks that were earned and used between two saves by the whole time since the last one', async () => {
  const player = await inRound(0);
  game.now += 40;
  await hit(player, 1, 0, 1);
  game.now += 30;
  // The last save held one stick, so the second hit needs one that was earned and used between the
  // two uploads.
  const { list } = await hit(player, 1, 2, 0);
  expect(hitsOf(list, player)).toBe(2);
});

test('counts sticks that were earned and used offline when the connection is back', async () => {
  const player = await inRound(0);
  game.now += 600;
  // Neither save shows a stick, so all 13 hits rest on the ten minutes that have passed.
  const { list } = await hit(player, 1, 13, 0);
  expect(hitsOf(list, player)).toBe(13);
});

test('keeps the places and the last hit from the moment in which the pot breaks', async () => {
  const [one, two] = [await guided(), await guided()];
  // Both players join within one search and so share a room.
  for (const player of [one, two]) {
    await player.requestErrorCode(claim());
    await player.requestErrorCode(saved(1, 0, 30));
    await join(player);
  }
  game.now += 10;
  await hit(one, 1, 8, 22);
  game.now += 1;
  // Together 8 and 20 hits are more than the 24 of the pot, so it breaks with this upload and the
  // surplus does not count.
  const broken = await hit(two, 1, 20, 10);
  expect([broken.remainCount, lastHitter(broken.list)]).toEqual([0, two.uid]);
  game.now += 1;
  // The 12 further hits come too late. Neither the values nor the mark for the last hit may
  // change.
  expect((await hit(one, 1, 20, 10)).list).toEqual(broken.list);
  game.now += 30 * 3600;
  expect((await look(one)).list).toEqual(broken.list);
  await game.server.restart();
  expect((await look(await game.logInAgain(one))).list).toEqual(broken.list);
});

test('gives the last hit to the first upload if two players hit in the same second', async () => {
  const [late, first] = [await guided(), await guided()];
  for (const player of [late, first]) {
    await player.requestErrorCode(claim());
    await player.requestErrorCode(saved(1, 0, 30));
    await join(player);
  }
  game.now += 10;
  await hit(late, 1, 8, 22);
  game.now += 1;
  const broken = await hit(first, 1, 20, 10);
  expect([broken.remainCount, lastHitter(broken.list)]).toEqual([0, first.uid]);
  // Both uploads have the same second, and `late` joined first. The order of the uploads must
  // decide, not the seat or the time alone.
  expect((await hit(late, 1, 20, 10)).list).toEqual(broken.list);
  expect((await look(first)).list).toEqual(broken.list);

  for (const player of [first, late]) {
    expect(await player.requestErrorCode(claim())).toBe(0);
    await player.requestErrorCode(saved(2, 0, 60));
    await join(player);
  }
  game.now += 10;
  await hit(first, 2, 8, 52);
  // The reverse case in the same second: the first upload leaves the pot whole, and the later one
  // breaks it, so `late` gets the last hit.
  const { remainCount, list } = await hit(late, 2, 60, 0);
  expect([remainCount, lastHitter(list)]).toEqual([0, late.uid]);
});

test('keeps the hits of a player whose account is deleted', async () => {
  const [keen, mate] = [await guided(), await guided()];
  for (const player of [keen, mate]) {
    await player.requestErrorCode(claim());
    await player.requestErrorCode(saved(1, 0, 30));
    await join(player);
  }
  game.now += 10;
  await hit(mate, 1, 3, 27);
  const { remainCount } = await hit(keen, 1, 12, 18);
  await game.server.controls.deleteAccount(keen.uid);
  const later = await look(mate);
  // The clock has not moved, so the remaining hits must be the same. The deleted player keeps the
  // seat with 12 hits, and still has a name.
  expect([later.remainCount, later.list.length, later.list[0]?.value]).toEqual([remainCount, 4, 12]);
  expect(later.list[0]?.nickName).toMatch(/./);
  game.now += 1;
  // The total is the 3 earlier hits plus exactly what remains, so the pot can break only if the
  // hits of the deleted player still count.
  expect((await hit(mate, 1, 3 + remainCount, 0)).remainCount).toBe(0);
  expect(await mate.requestErrorCode(claim())).toBe(0);
});

test('lets simulated players break the pot when the event ends, and grants the prizes in the game or by mail', async () => {
  // Each call waits until its search is over, so the three players have separate pots.
  const [there, away, idle] = [await inRound(3), await inRound(3), await inRound(0)];
  await hit(there, 1, 3, 0);
  await hit(away, 1, 3, 0);
  // The event ends before the players have broken the pot.
  game.now = event.endTime + 5;
  const { list, remainCount } = await look(there);
  // The player keeps 3 hits, and the simulated players have added the other 21 to reach 24.
  expect([remainCount, list.reduce((sum, { value }) => sum + value, 0), hitsOf(list, there)]).toEqual([0, 24, 3]);
  expect([await there.requestErrorCode(claim()), await join(there)]).toEqual([0, Code.CODE_ACTIVITY_END]);
  game.now = event.endShowTime + DAY;
  game.server.controls.setEvents([]);
  // Returns one value for each prize mail: true if it holds more than one reward. An empty list
  // means that no mail was sent.
  const prizes = async (player: TestPlayer) => {
    const again = await game.logInAgain(player);
    const { emails } = partOf(await again.sendRequest(EnMid.MID_NC_EMAIL_LIST), NsEmailListSchema);
    return emails.filter(({ title }) => title.includes('比赛')).map(({ rewards }) => rewards.length > 1);
  };
  // A player without hits gets only the reward for all players.
  expect([await prizes(there), await prizes(away), await prizes(away), await prizes(idle)]).toEqual([
    [],
    [true],
    [true],
    [false],
  ]);
});

test('grants a prize once if its response was lost, and starts later event runs without the tutorial', async () => {
  const player = await guided();
  game.server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_HALLOWEEN_REWARD);
  // Long enough to store the prize: the server sends the response only then, and would lose the next one otherwise.
  await player.sendRequest(claim(), {}, 1000);
  // The prize was stored although its response was lost, so a repeated claim must not grant it
  // again.
  expect(await player.requestErrorCode(claim(saved(0, 6, 0)))).toBe(Code.CODE_GOT_REWARD);
  const next = { ...event, activityId: '3802', startTime: BEGIN + 9 * DAY, endTime: BEGIN + 11 * DAY };
  game.server.controls.setEvents([next]);
  game.now = next.startTime + 60;
  const back = await game.logInAgain(player);
  const later = { activityId: '3802' };
  // The request asks for the tutorial, but the player has finished it in the earlier run, so the
  // server starts with round 1.
  await back.requestErrorCode(make(NcJoinHalloweenSchema, { ...later, isGuide: true }));
  const { joinCnt } = partOf(
    await back.sendRequest(make(NcHalloweenSearchPinataSchema, later)),
    NsHalloweenSearchPinataSchema,
  );
  expect(joinCnt).toBe(1);
});
