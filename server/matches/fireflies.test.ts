/*
 * Plays the firefly event against a test server whose clock the tests move by hand through
 * `game.now`. Players join a match, upload saves that state how many fireflies they caught, look
 * at both teams and claim the prize. The helpers below build these requests and unpack the
 * replies, while refused requests are checked by their error code. How much time passes between
 * joining, saving and claiming matters, because a count that rises too quickly is refused.
 */
import { expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  NcJoinFireflyForestSchema,
  NcReceiveFireflyForestRewardSchema,
  NcSearchFireflyForestDataSchema,
  NcSearchFireflyForestMatchSchema,
  NsJoinFireflyForestSchema,
  NsReceiveFireflyForestRewardSchema,
  NsSearchFireflyForestDataSchema,
  NsSearchFireflyForestMatchSchema,
  type RankEntry,
} from '#schema/pb';
import { GameTables } from '../GameTables';
import { BEGIN, eventRun } from '../testing/eventRun';
import { startTimedServer } from '../testing/startTimedServer';
import { partOf, type TestPlayer } from '../testing/TestPlayer';

const RUN = '3901';
const event = eventRun(RUN, 39, 2);

const game = startTimedServer(BEGIN + 60, ({ controls }) => controls.setEvents([event]));

/**
 * A save states the total caught in the current match, not an increase: 44 followed by 45 adds a
 * single firefly.
 */
const caught = (matchValue: number, rewardCnt = 0) =>
  game.save({ activityData: { fireflyData: { activityId: RUN, matchValue, rewardCnt } } });
/**
 * Resolves to the level of the joined match, which the tests use to see whether a player moved up.
 */
const join = async (player: TestPlayer) =>
  partOf(await player.sendRequest(make(NcJoinFireflyForestSchema, { activityId: RUN })), NsJoinFireflyForestSchema)
    .level;
const searching = make(NcSearchFireflyForestMatchSchema, { activityId: RUN });
const search = async (player: TestPlayer) =>
  partOf(await player.sendRequest(searching), NsSearchFireflyForestMatchSchema);
const look = async (player: TestPlayer) =>
  partOf(
    await player.sendRequest(make(NcSearchFireflyForestDataSchema, { activityId: RUN, needRankInfo: true })),
    NsSearchFireflyForestDataSchema,
  );
const claim = (more = {}) =>
  make(NcReceiveFireflyForestRewardSchema, { activityId: RUN, rank: 1, isWin: true, ...more });
/**
 * The fields in `more` replace the defaults of the claim, so a test can send another rank or
 * attach a save.
 */
const paid = async (player: TestPlayer, more = {}) =>
  partOf(await player.sendRequest(claim(more)), NsReceiveFireflyForestRewardSchema);
/**
 * A missing team counts as 0, like an empty one.
 */
const total = (team: { readonly list: readonly RankEntry[] } | undefined) =>
  (team?.list ?? []).reduce((sum, { value }) => sum + value, 0);

const begin = async () => {
  const player = await game.createPlayer();
  await join(player);
  // Gives the player enough time for 45 fireflies.
  game.now += 60;
  return player;
};

test('forms two teams of three players that stay the same during the match', async () => {
  const player = await game.createPlayer();
  expect(await player.requestErrorCode(searching)).toBe(Code.CODE_ACTIVITY_NOT_JOIN);
  // The second join finds the seat of the first and reports level 1 again. State 0 means that the
  // room is not open yet; ten seconds later it is.
  expect([await join(player), await join(player), (await search(player)).state]).toEqual([1, 1, 0]);
  game.now += 10;
  expect(await search(player)).toMatchObject({ state: 1, targetScore: 45 });
  const ids = async () => {
    const { selfRank, enemyRank } = await look(player);
    // Sorted, because the order within a team may change with the scores while its members must
    // not.
    return [selfRank, enemyRank].map((team) => team?.list.map(({ userId }) => userId).sort());
  };
  const teams = await ids();
  expect(teams.map((team) => team?.length)).toEqual([3, 3]);
  expect(teams[0]).toContain(player.uid);
  game.now += 3600;
  await player.requestErrorCode(caught(12));
  expect(await ids()).toEqual(teams);
  const { selfRank } = await look(player);
  expect(selfRank?.list.find(({ userId }) => userId === player.uid)?.value).toBe(12);
});

test('accepts the last firefly with the claim, then starts another match on a suitable level', async () => {
  const player = await begin();
  await player.requestErrorCode(caught(44));
  expect(await player.requestErrorCode(claim())).toBe(Code.CODE_INVALID_REWARD);
  // The claim carries the save with the 45th firefly, so the match is decided while the claim is
  // handled. The stated rank 3 and the lost match are ignored: the reward follows from the place
  // that the server stored.
  const prize = await paid(player, { rank: 3, isWin: false, saveData: caught(45) });
  expect(prize).toMatchObject({ groupReward: '1239001', rankReward: '1239007' });
  expect(prize.change?.changes.map(({ changeAmount }) => changeAmount)).toEqual([10, 2]);
  expect(await player.requestErrorCode(claim())).toBe(Code.CODE_GOT_REWARD);
  // The new save starts again at 0. The claimed match is no longer the current one, so a search is
  // refused until the player joins again, now on level 2.
  await player.requestErrorCode(caught(0, 1));
  expect(await player.requestErrorCode(searching)).toBe(Code.CODE_ACTIVITY_NOT_JOIN);
  expect(await join(player)).toBe(2);
});

test('refuses impossible scores, but accepts all fireflies that were caught offline', async () => {
  const [forger, away] = [await game.createPlayer(), await game.createPlayer()];
  for (const player of [forger, away]) await join(player);
  game.now += 10;
  // Ten tries between 10 and 19 seconds after joining: repeating a refused claim must not make 45
  // fireflies acceptable.
  for (let i = 0; i < 10; i++) {
    expect(await forger.requestErrorCode(claim({ saveData: caught(45) }))).toBe(Code.CODE_INVALID_REWARD);
    game.now += 1;
  }
  await away.requestErrorCode(caught(1));
  // The 44 fireflies missing from the last save are accepted after two minutes without any upload.
  game.now += 120;
  expect(await paid(away, { saveData: caught(45) })).toMatchObject({ groupReward: '1239001' });
});

test('accepts the score of a player who taps quickly at a producer in its special state', async () => {
  const player = await begin();
  await player.requestErrorCode(caught(10));
  // 35 more fireflies within 8 seconds, over four a second, must still pass, as 68 seconds have
  // gone by since joining.
  game.now += 8;
  expect(await paid(player, { saveData: caught(45) })).toMatchObject({ groupReward: '1239001' });
});

/** Makes one team much faster, so that it wins within a day. */
const favour = (team: 'addTime' | 'addThatTime') => {
  // Takes the first level only, the one on which a new player starts. The table is replaced by
  // this single row with one changed speed.
  const [stage] = new GameTables().rows('fireflyForestLevels');
  game.server.controls.setTables({ fireflyForestLevels: [{ ...stage, [team]: 200 }] });
};

test.each([
  ['the team of the player', 'addTime', true],
  ['the other team', 'addThatTime', false],
] as const)('keeps the first team as the winner, however late the player looks: %s', async (_, team, isWon) => {
  favour(team);
  const player = await begin();
  await player.requestErrorCode(caught(14));
  game.now += 12 * 3600;
  const { selfRank, enemyRank, targetScore } = await look(player);
  // Exactly one team may have reached the goal, so the two values are always opposite.
  expect([selfRank, enemyRank].map((each) => total(each) >= targetScore)).toEqual([isWon, !isWon]);
  game.now += 3600;
  // An hour later the total is unchanged, because a finished match gains no more fireflies.
  expect(total((await look(player)).selfRank)).toBe(total(selfRank));
  // Fireflies still count if the player caught them before the game knew that the match was over.
  const saveData = caught(14 + Math.max(0, targetScore - total(selfRank)));
  // If the team stands at 40 of 45, the save states 14 + 5 = 19 own fireflies, which fills the
  // gap. If the team has won, the difference is cut to 0 and the save repeats the 14.
  expect(await paid(player, { saveData })).toMatchObject({ groupReward: '1239001' });
});

test('grants nothing for a lost match without own fireflies, and starts the next one', async () => {
  favour('addThatTime');
  const player = await begin();
  game.now += 14 * 3600;
  const prize = await paid(player);
  expect([prize.groupReward, prize.rankReward, prize.change]).toEqual(['', '', undefined]);
  // The order matters: a claim looks at the last seat, which after the join would be the new match
  // without a place. With no own fireflies the player stays on level 1.
  expect([await player.requestErrorCode(claim()), await join(player)]).toEqual([Code.CODE_GOT_REWARD, 1]);
});

test('ends a match with its event, and keeps the prize while the event is visible', async () => {
  const player = await begin();
  await player.requestErrorCode(caught(45));
  // The goal was reached before the event ended. Afterwards joining is refused, but the claim
  // still works.
  game.now = event.endTime + 60;
  expect(await player.requestErrorCode(make(NcJoinFireflyForestSchema, { activityId: RUN }))).toBe(
    Code.CODE_ACTIVITY_END,
  );
  expect(await paid(player)).toMatchObject({ groupReward: '1239001' });
});

test.each([
  ['deleted', (uid: string) => game.server.controls.deleteAccount(uid)],
  ['banned', (uid: string) => game.server.controls.ban(uid, { code: Code.CODE_ACCOUNT_AUTO_BAN, text: '' })],
])('keeps the teams and their fireflies if one of three players is %s', async (_, leave) => {
  const players = [await game.createPlayer(), await game.createPlayer(), await game.createPlayer()];
  for (const player of players) await join(player);
  game.now += 30;
  // The players get 5, 6 and 7 fireflies, so a lost or swapped score would show in the totals.
  for (const [i, player] of players.entries()) await player.requestErrorCode(caught(5 + i));
  const [mate, enemy, last] = players;
  // Also tells TypeScript that the three players exist from here on.
  if (!mate || !enemy || !last) expect.fail();
  const teams = async (player: TestPlayer) => {
    const { selfRank, enemyRank } = await look(player);
    return [selfRank, enemyRank].map((team) => [total(team), team?.list.map(({ userId }) => userId)]);
  };
  const before = await teams(last);
  await leave(mate.uid);
  // The first and third player share a team, so the second one sees the same two teams the other
  // way round. The ids are not sorted here: even their order must survive. The array is copied
  // because `reverse` changes it in place.
  expect([await teams(last), await teams(enemy)]).toEqual([before, [...before].reverse()]);
  await leave(enemy.uid);
  expect(await teams(last)).toEqual(before);
});
