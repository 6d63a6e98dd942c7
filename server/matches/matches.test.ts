/*
 * Plays races against a running server by sending the requests a game would send, and checks the
 * opponents, places, goals and prizes in the answers. The tests share `game`, whose clock they
 * move by hand through `game.now`. A typical test joins a race, lets the search of eight seconds
 * run out, uploads saves with a score, and then reads the list or claims the prize. The order
 * matters: a claim is refused until a save has shown that the goal is reached. The last test puts
 * other rules into the shared map of events, so that one goal ends the match for everyone.
 */
import { expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  NcGetActivityRankSchema,
  NcJoinFiveGroupRankSchema,
  NcReceiveFiveGroupRankRewardSchema,
  NcSearchFiveGroupLevelSchema,
  NcSearchFiveGroupSchema,
  NsEmailListSchema,
  NsGetActivityRankSchema,
  NsReceiveFiveGroupRankRewardSchema,
  NsSearchFiveGroupLevelSchema,
  NsSearchFiveGroupSchema,
} from '#schema/pb';
import { GameTables } from '../GameTables';
import { BEGIN, DAY, eventRun } from '../testing/eventRun';
import { sortPlayers } from '../testing/sortPlayers';
import { startTimedServer } from '../testing/startTimedServer';
import { partOf, type TestPlayer } from '../testing/TestPlayer';
import type { Contender } from './MatchRooms';
import { type MatchedEvent, matchedEvents } from './matchedEvents';

const RACE = '3201';
const event = eventRun(RACE, 32, 2);
/**
 * One bundle id for each place, read as `rankGift[place - 1]`. Places 4 and 5 repeat the ids of
 * places 1 and 2, so the prize alone does not tell a fourth place from a first.
 */
const GIFTS = '1202001,1202002,1202003,1202001,1202002';
/**
 * Race 1 ends at 50 points and race 2 at 80. The scores 49, 50 and 70 in the tests are chosen
 * around the first target, so they must change with it.
 */
const matchStages = [
  { id: '1680001', target: 50, rankGift: GIFTS },
  { id: '1680002', target: 80, rankGift: GIFTS },
];

const game = startTimedServer(BEGIN + 3600, ({ controls }) => {
  controls.setEvents([event]);
  controls.setTables({ matchStages });
});

/**
 * `biStage` says which race the score belongs to. The server compares `activityId` with the event
 * run and ignores the record if they differ.
 */
const raced = (biStage: number, currentScore: number, activityId = RACE) =>
  game.save({ spaceTravelData: { activityId, biStage, currentScore } });
const score = (player: TestPlayer, level: number, points: number) => {
  // Gives the player enough time for these points.
  game.now += 10;
  // The race rules allow 6 points a second, so ten seconds cover 60 points, more than the first
  // target. The step also gives the opponents time to score.
  return player.requestErrorCode(raced(level, points));
};
const joinRace = (player: TestPlayer, level = 1) =>
  player.requestErrorCode(make(NcJoinFiveGroupRankSchema, { activityId: RACE, level }));
const level = async (player: TestPlayer) =>
  partOf(
    await player.sendRequest(make(NcSearchFiveGroupLevelSchema, { activityId: RACE })),
    NsSearchFiveGroupLevelSchema,
  ).level;
const isFull = async (player: TestPlayer) =>
  partOf(
    await player.sendRequest(make(NcSearchFiveGroupSchema, { activityId: RACE, level: 1 })),
    NsSearchFiveGroupSchema,
  ).state === 1;
/**
 * `activityParam` is the number of the race. The server leaves the sorting to the game, so the
 * list is sorted here before the place is read. `place` counts from 0, and is -1 if the player is
 * not in the list.
 */
const list = async (player: TestPlayer, activityParam = '1') => {
  const response = await player.sendRequest(make(NcGetActivityRankSchema, { activityId: RACE, activityParam }));
  const rankList = sortPlayers(partOf(response, NsGetActivityRankSchema).rankList);
  const place = rankList.findIndex(({ userId }) => userId === player.uid);
  return { rankList, place, score: rankList[place]?.value };
};
const claim = (more = {}) => make(NcReceiveFiveGroupRankRewardSchema, { activityId: RACE, level: 1, rank: 1, ...more });
/**
 * Ten seconds are longer than the search of eight, so the race has started afterwards and a player
 * who joins later gets another room.
 */
const begin = async (player: TestPlayer, race = 1) => {
  expect(await joinRace(player, race)).toBe(0);
  game.now += 10;
};

test('starts a race of five players after a short search, and keeps the same players', async () => {
  const player = await game.createPlayer();
  expect(await player.requestErrorCode(make(NcSearchFiveGroupSchema, { activityId: RACE, level: 1 }))).toBe(
    Code.CODE_INVALID_PARAM,
  );
  // A second join is accepted without an error, and the room is not full while the search still
  // runs.
  expect([await joinRace(player), await joinRace(player), await isFull(player)]).toEqual([0, 0, false]);
  game.now += 10;
  expect(await isFull(player)).toBe(true);
  const first = await list(player);
  expect([first.rankList.length, first.score]).toEqual([5, 0]);
  await score(player, 1, 20);
  game.now += 2 * 3600;
  const later = await list(player);
  // The ids are compared in sorted order because the places may have changed in the two hours.
  expect(later.rankList.map(({ userId }) => userId).sort()).toEqual(first.rankList.map(({ userId }) => userId).sort());
  expect(later).toMatchObject({ score: 20 });
  const values = later.rankList.map(({ value }) => value);
  // A value that is neither 0 nor the player's own 20 shows that an opponent has moved on.
  expect(values.some((value) => value > 0 && value !== 20)).toBe(true);
  await game.server.restart();
  // The test sets its tables again after the restart, so that race 1 keeps its target of 50.
  game.server.controls.setTables({ matchStages });
  expect((await list(await game.logInAgain(player))).rankList).toEqual(later.rankList);
});

test('lets players who search at the same time race against each other, and keeps the first place', async () => {
  const [one, two, late] = [await game.createPlayer(), await game.createPlayer(), await game.createPlayer()];
  await joinRace(one);
  // Three seconds are within the search of eight, so the second player gets into the same room.
  // The third joins 13 seconds after the first and must not be in it.
  game.now += 3;
  await joinRace(two);
  game.now += 10;
  await begin(late);
  await score(two, 1, 50);
  game.now += 1;
  await score(one, 1, 70);
  const { rankList } = await list(one);
  const ids = rankList.map(({ userId }) => userId);
  expect([ids.length, ids.includes(late.uid)]).toEqual([5, false]);
  expect(ids.indexOf(two.uid)).toBeLessThan(ids.indexOf(one.uid));
  // The upload of 70 counts as 50, the goal. Both players then have equal values, and the one who
  // got there first stays ahead.
  expect(rankList[ids.indexOf(one.uid)]?.value).toBe(50);
  game.now += 20 * 3600;
  expect((await list(one)).place).toBe(ids.indexOf(one.uid));
});

test('opens the next race after a finished one, even if the goal was reached offline', async () => {
  const player = await game.createPlayer();
  expect([await joinRace(player, 2), await level(player)]).toEqual([Code.CODE_INVALID_PARAM, 1]);
  await begin(player);
  await score(player, 1, 49);
  expect([await joinRace(player, 2), await level(player)]).toEqual([Code.CODE_INVALID_PARAM, 1]);
  // A save that is already in race 2 proves that race 1 is finished, although the last score seen
  // there was 49. The server fills it up to 50, as the list below shows.
  await score(player, 2, 0);
  expect([await level(player), await joinRace(player, 2), await level(player)]).toEqual([2, 0, 2]);
  expect((await list(player)).rankList.find(({ userId }) => userId === player.uid)?.value).toBe(50);
  // The save still contains the score of the first race.
  game.now += 10;
  await score(player, 1, 50);
  expect((await list(player, '2')).score).toBe(0);
});

test('grants the prize for the place once, whatever place the game reports', async () => {
  const player = await game.createPlayer();
  await begin(player);
  expect(await player.requestErrorCode(claim())).toBe(Code.CODE_INVALID_REWARD);
  await score(player, 1, 49);
  expect(await player.requestErrorCode(claim())).toBe(Code.CODE_INVALID_REWARD);
  // The save with the last point is sent with the claim.
  const reply = await player.sendRequest(claim({ rank: 3, saveData: raced(1, 50) }));
  const { change } = partOf(reply, NsReceiveFiveGroupRankRewardSchema);
  // `place` counts from 0 and so fits the split ids directly. The bundle comes from fresh tables,
  // which is enough because only `matchStages` is replaced in this test.
  const prize = new GameTables().bundle(GIFTS.split(',')[(await list(player)).place] ?? '');
  expect(change?.changes.map(({ changeAmount }) => changeAmount)).toEqual(prize?.map(({ amount }) => amount));
  expect(await player.requestErrorCode(claim())).toBe(Code.CODE_GOT_REWARD);
});

test('keeps a prize while the event is visible, and sends it by mail afterwards', async () => {
  const [there, away, gone] = [await game.createPlayer(), await game.createPlayer(), await game.createPlayer()];
  // Each `begin` outlasts the search, so the three players race in separate rooms.
  for (const player of [there, away, gone]) await begin(player);
  for (const player of [there, away]) await score(player, 1, 50);
  game.now = event.endTime + 60;
  expect([await joinRace(there, 2), await there.requestErrorCode(claim())]).toEqual([Code.CODE_ACTIVITY_END, 0]);
  game.now = event.endShowTime + 5 * DAY;
  game.server.controls.setEvents([]);
  const mails = async (player: TestPlayer) =>
    partOf(await player.sendRequest(EnMid.MID_NC_EMAIL_LIST), NsEmailListSchema).emails.filter(
      ({ title, rewards }) => title.includes('比赛') && rewards.length === 3,
    );
  // The claim fails for both players, but for different reasons: one has claimed in the game, the
  // other has got the prize by mail.
  const prizes = async (player: TestPlayer) => {
    const again = await game.logInAgain(player);
    expect(await again.requestErrorCode(claim())).toBe(Code.CODE_GOT_REWARD);
    return (await mails(again)).length;
  };
  // The second look at the same player must still find one mail, so another login does not send
  // the prize again.
  expect([await prizes(there), await prizes(away), await prizes(away)]).toEqual([0, 1, 1]);
  // The player reached the goal before the end of the event, but the save is uploaded later.
  const late = await game.logInAgain(gone);
  expect(await mails(late)).toHaveLength(0);
  await score(late, 1, 50);
  expect(await mails(late)).toHaveLength(1);
});

test('ends a match with a shared goal for all its players, even if they are away', async () => {
  const [player, pot] = [await game.createPlayer(), '3801'];
  const race = matchedEvents.get(32) ?? expect.fail();
  const total = (standings: readonly Contender[]) => standings.reduce((sum, { value }) => sum + value, 0);
  // The cast gets around the read-only type. The change stays in the map for tests that are added
  // below this one. `scoreIn` still comes from the race, which is why `raced` works with this
  // event.
  (matchedEvents as Map<number, MatchedEvent>).set(38, {
    ...race,
    seatCount: 4,
    goal: () => 90,
    placeOf: (all, uid, goal) => (total(all) < goal ? undefined : all.findIndex(({ userId }) => userId === uid) + 1),
  });
  game.server.controls.setEvents([{ ...event, activityId: pot, type: 38 }]);
  await player.requestErrorCode(make(NcJoinFiveGroupRankSchema, { activityId: pot, level: 1 }));
  game.now += 10;
  // With 9 of 90 points the total is too low, so `placeOf` returns undefined and the claim is
  // refused. The opponents reach the rest while the player is away.
  await player.requestErrorCode(raced(1, 9, pot));
  const prize = claim({ activityId: pot });
  expect(await player.requestErrorCode(prize)).toBe(Code.CODE_INVALID_REWARD);
  game.now = event.endTime + 60;
  const again = await game.logInAgain(player);
  const { rankList } = partOf(
    await again.sendRequest(make(NcGetActivityRankSchema, { activityId: pot })),
    NsGetActivityRankSchema,
  );
  expect([rankList.length, await again.requestErrorCode(prize)]).toEqual([4, 0]);
});
