/*
 * Plays the league through the requests of test players against one server whose clock is set by
 * hand. Small helpers send a save or a request and return the reply part or the error code, and
 * the tests compare these. Time passes only when a test changes `game.now` or uses a control, so a
 * week ends when the test jumps past it. Star totals are reported by the player's own saves, so
 * the order of saves and clock changes decides which week gets the stars.
 */
import { expect, test } from 'vitest';
import { RESULTS_SECONDS } from '#league/leagueMonday';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnDecorateType,
  EnMid,
  EnRankType as List,
  NcGetActivityRankGroupSchema,
  NcGetActivityRankSchema,
  NcReceiveActivityRankRewardSchema,
  NcSelectActivityRankGroupSchema,
  NcSelectRankTitleSchema,
  NsGetActivityRankGroupSchema,
  NsGetActivityRankSchema,
  NsGetRankTitleSchema,
  EnRankTitle as Title,
} from '#schema/pb';
import { eventually } from '../testing/eventually';
import { startTimedServer } from '../testing/startTimedServer';
import { partOf, type TestPlayer } from '../testing/TestPlayer';
import { DAY, WEEK } from './calendar';
import { noLeague } from './LeagueRecord';
import { SimulatedPlayers } from './SimulatedPlayers';

/**
 * Months count from 0, so this is Sunday, 4 January 2026, 16:00 UTC, which is Monday 00:00 at
 * UTC+8. Weeks of the league start at this moment.
 */
const MONDAY = Date.UTC(2026, 0, 4, 16) / 1000;
const LEAGUE = '4001';

/**
 * The clock starts on a Thursday, so adding WEEK lands in the middle of the next week, and adding
 * 3 * DAY stays in the same week.
 */
const game = startTimedServer(MONDAY + 3 * DAY);

/**
 * Saves a new total, not an increase. The result is the error code of the save, which the tests
 * here ignore.
 */
const has = (player: TestPlayer, totalBornStar: number, hasSetTotalStar = true) =>
  player.requestErrorCode(game.save({ playerData: { level: 18, totalBornStar, hasSetTotalStar } }));
/** Creates a player who had 500 stars before the league. These count only in the peak list. */
const newcomer = async () => {
  const player = await game.createPlayer();
  await has(player, 500);
  return player;
};
/**
 * Without `more`, `rankDay` and the page fields are 0, which asks for the current week from the
 * first place.
 */
const list = async (player: TestPlayer, rankType: List, more = {}) =>
  partOf(
    await player.sendRequest(make(NcGetActivityRankSchema, { activityId: LEAGUE, rankType, ...more })),
    NsGetActivityRankSchema,
  );
const membership = async (player: TestPlayer) =>
  partOf(
    await player.sendRequest(make(NcGetActivityRankGroupSchema, { activityId: LEAGUE })),
    NsGetActivityRankGroupSchema,
  );
const live = (player: TestPlayer, provinceId: number, cityId: number) =>
  player.requestErrorCode(make(NcSelectActivityRankGroupSchema, { activityId: LEAGUE, provinceId, cityId }));
const honours = async (player: TestPlayer) =>
  partOf(await player.sendRequest(EnMid.MID_NC_GET_RANK_TITLE), NsGetRankTitleSchema).selfTitles;
/**
 * Records with an `sRecordId` are prizes to claim. Those without one only tell the player about
 * honours.
 */
const records = (player: TestPlayer) =>
  (player.state?.player.rankSettleRecordList ?? []) as { sRecordId: string; activityParam: string }[];

test('counts the stars of the week for the group, and all stars for the peak list', async () => {
  const player = await game.createPlayer();
  await has(player, 40, false);
  // While `hasSetTotalStar` is false, the 40 stars do not count and the player has no place, so
  // the rank is 0.
  expect(await list(player, List.RANK_TYPE_WEEK)).toMatchObject({ selfRank: 0, selfValue: 0 });
  // The first total that the game reports contains the stars from before the league. They do not count for the week.
  await has(player, 900);
  expect(await list(player, List.RANK_TYPE_WEEK)).toMatchObject({ selfRank: 12, selfValue: 0 });
  await has(player, 930);
  // The first real total, 900, is the base of the week: 930 - 900 = 30.
  expect(await list(player, List.RANK_TYPE_WEEK)).toMatchObject({ selfValue: 30 });
  expect(await list(player, List.RANK_TYPE_TOTAL)).toMatchObject({ selfValue: 930 });
  // In the peak list, a new account can have at most 5,000 stars.
  await has(player, 500_000);
  expect(await list(player, List.RANK_TYPE_TOTAL)).toMatchObject({ selfValue: 5000 });
  // Three days later, in the same week, the limit for the account has grown enough for 100,000
  // stars to count in full.
  game.now += 3 * DAY;
  await has(player, 100_000);
  expect(await list(player, List.RANK_TYPE_TOTAL)).toMatchObject({ selfRank: 1, selfValue: 100_000 });
});

test('fills a group with twelve players, simulated ones included', async () => {
  // One player more than a group can hold, so the last one must get a second group.
  const players = await Promise.all(Array.from({ length: 13 }, () => game.createPlayer()));
  for (const [i, player] of players.entries()) {
    // The first save sets the base of 100. The second gives player i 20 + i stars for the week.
    await has(player, 100);
    await has(player, 120 + i);
  }
  const lists = await Promise.all([0, 11, 12].map((i) => list(players[i] as TestPlayer, List.RANK_TYPE_WEEK)));
  expect(lists.map(({ rankList }) => rankList.length)).toEqual([12, 12, 12]);
  const uids = players.map(({ uid }) => uid);
  const known = lists.map(({ rankList }) => rankList.filter(({ userId }) => uids.includes(userId)).length);
  // Players 0 and 11 see the same twelve real players. Player 12 is the only real one in the
  // second group, with eleven simulated players.
  expect(known).toEqual([12, 12, 1]);
});

test('lists a player without stars last during the week, and without a place after it', async () => {
  const player = await newcomer();
  game.now = MONDAY + WEEK / 2;
  expect(await list(player, List.RANK_TYPE_WEEK)).toMatchObject({ selfRank: 12, selfValue: 0 });
  // One minute into the next week, the finished week is settled at the login.
  game.now = MONDAY + WEEK + 60;
  const next = await game.logInAgain(player);
  expect(records(next).filter(({ sRecordId }) => sRecordId)).toEqual([]);
  // `rankDay` -1 asks for the previous week. Rank 0 means that the player is not in that list.
  expect(await list(next, List.RANK_TYPE_WEEK, { rankDay: -1 })).toMatchObject({ selfRank: 0 });
});

test('ends a week with a prize, a new grade and honours, once each', async () => {
  const player = await newcomer();
  await live(player, 13, 1301);
  // The week gets 90,500 - 500 = 90,000 stars, which is the score expected in the prize below.
  await has(player, 90_500);
  game.now = MONDAY + WEEK + 60;
  const next = await game.logInAgain(player);
  const [prize, ...told] = records(next);
  expect(prize).toMatchObject({ rank: 1, score: 90_000, propsId: '1202101' });
  // The default turns a missing id into an empty one. The numbers after the underscore are 0 for
  // the whole league, 13 for the province and 1301 for the city.
  expect(told.map(({ sRecordId = '', activityParam }) => [sRecordId, activityParam])).toEqual([
    ['', '1_0'],
    ['', '3_13'],
    ['', '2_1301'],
  ]);
  // The region is carried over into the new week, so the player need not choose it again.
  expect(await membership(next)).toMatchObject({ grade: 2, lastGrade: 1, provinceId: 13, cityId: 1301 });
  expect(await list(next, List.RANK_TYPE_WEEK)).toMatchObject({ selfRank: 0, selfValue: 0 });
  expect(await list(next, List.RANK_TYPE_WEEK, { rankDay: -1 })).toMatchObject({ selfRank: 1, selfValue: 90_000 });

  const claim = make(NcReceiveActivityRankRewardSchema, { sRecordId: prize?.sRecordId ?? '', activityType: 40 });
  // The elements are awaited in order, so the second claim is sent after the first has been paid,
  // and must be refused.
  expect([await next.requestErrorCode(claim), await next.requestErrorCode(claim)]).toEqual([
    0,
    EnErrorCode.CODE_GOT_REWARD,
  ]);
  const receive = () => next.requestErrorCode(EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_TITLE);
  // Unlike the prize, this request may be repeated: the second one finds nothing to remove and
  // still succeeds.
  expect([await receive(), await receive()]).toEqual([0, 0]);
  expect(records(await game.logInAgain(next)).filter(({ sRecordId }) => !sRecordId)).toEqual([]);
});

// Each inner array is the argument list of one case, so the extra brackets are needed to pass the
// grades as one array.
test.each([[[2, 3]], [[1, 3]], [[1]]])(
  'lets a player rise from grade 1 to 2 if the table has only the grades %j',
  async (grades) => {
    const rows = game.server.tables.rows('rankActivityGrades').filter(({ grade }) => grades.includes(grade));
    const player = await newcomer();
    await has(player, 90_500);
    // The table is changed after the stars are saved but before the week ends, so the settlement
    // works with the reduced rows.
    game.server.controls.setTables({ rankActivityGrades: rows });
    game.now = MONDAY + 1.5 * WEEK;
    const next = await game.logInAgain(player);
    expect(await membership(next)).toMatchObject({ grade: 2, lastGrade: 1 });
    expect((await list(next, List.RANK_TYPE_WEEK)).rankList).toHaveLength(12);
  },
);

test('shows a chosen honour to others, and refuses honours that the player does not have', async () => {
  const [one, two] = [await newcomer(), await newcomer()];
  // Province 11 accepts city 0, while province 13 needs a real city, as the test of regions shows.
  await live(one, 11, 0);
  await has(one, 600);
  game.now += WEEK;
  const wearer = await game.logInAgain(one);
  const honour = (await honours(wearer)).find(({ title }) => title === Title.RANK_TITLE_REGION_PROVINCE);
  expect(honour).toMatchObject({ provinceId: 11, cityId: 0 });
  const wear = (rankTitleId: string) => wearer.requestErrorCode(make(NcSelectRankTitleSchema, { rankTitleId }));
  // The player lives in province 11, so an honour of province 13 is refused. The id from the
  // player's own list is accepted.
  expect([await wear('3_13'), await wear(honour?.rankTitleId ?? '')]).toEqual([EnErrorCode.CODE_INVALID_PARAM, 0]);
  // This total puts the wearer first in the peak list, so the page of one entry requested by the
  // other player must show the wearer.
  await has(wearer, 900_000);
  await has(two, 501);
  const { rankList } = await list(two, List.RANK_TYPE_TOTAL, { pageCount: 1 });
  expect(rankList[0]).toMatchObject({ userId: one.uid, title: honour });
});

test('does not repeat a past week if the clock goes back at a restart of the server', async () => {
  const player = await newcomer();
  await has(player, 900);
  game.now += WEEK;
  await has(player, 950);
  // The weeks are read before the clock goes back, as the state that must survive the restart.
  const { weeks } = game.server.accounts.find(player.uid)?.league ?? noLeague;
  game.now -= WEEK;
  await game.server.restart();
  await has(await game.logInAgain(player), 960);
  const after = game.server.accounts.find(player.uid)?.league ?? noLeague;
  // Still two weeks with the same starts: the save with 960 stars at the earlier time must not add
  // or replace a week.
  expect([after.weeks.length, after.weeks.map(({ start }) => start)]).toEqual([2, weeks.map(({ start }) => start)]);
});

test('hides expired avatar frames in lists', async () => {
  const player = await game.createPlayer();
  const wears = async (endTime: number, totalBornStar: number) => {
    const decorateList = [{ id: 'rose', type: EnDecorateType.DECORATE_TYPE_AVATAR_BOX, endTime }];
    const playerData = { level: 18, totalBornStar, hasSetTotalStar: true };
    // A very long avatar id, which must appear as an empty string in the list, so that one player
    // cannot inflate the replies to others.
    const avatarId = 'x'.repeat(200_000);
    const save = { playerData, resourceData: { decorateList }, decorateInfo: { avatarBoxId: 'rose', avatarId } };
    await player.requestErrorCode(game.save(save));
    const { rankList } = await list(player, List.RANK_TYPE_WEEK);
    const own = rankList.find(({ userId }) => userId === player.uid);
    expect(own?.systemAvatar).toBe('');
    return own?.avatarBox;
  };
  // An end time in the future and the value -1 both keep the frame, so -1 means no end. One second
  // past the end, the frame is hidden.
  const worn = [await wears(game.now + 60, 900), await wears(-1, 901), await wears(game.now - 1, 902)];
  expect(worn).toEqual(['rose', 'rose', '']);
});

test('accepts the first region at any time, and changes only on Mondays after the results', async () => {
  const player = await newcomer();
  const refused = EnErrorCode.CODE_INVALID_PARAM;
  // Refused in turn: an unknown province, a province without the city it needs, and a city that
  // does not belong to province 13.
  expect([await live(player, 99, 0), await live(player, 13, 0), await live(player, 13, 1401)]).toEqual([
    refused,
    refused,
    refused,
  ]);
  // The first choice works on a Thursday. After it, even the same region counts as a change and is
  // refused.
  expect([await live(player, 13, 1301), await live(player, 13, 1301)]).toEqual([0, EnErrorCode.CODE_ACTIVITY_JOIN]);
  // The limits of the time for changes: it is still closed exactly at RESULTS_SECONDS, open one
  // second later, and closed again by the last second of Monday.
  const tries = [
    [MONDAY + 4 * DAY, EnErrorCode.CODE_ACTIVITY_JOIN],
    [MONDAY + WEEK + RESULTS_SECONDS, EnErrorCode.CODE_ACTIVITY_JOIN],
    [MONDAY + WEEK + RESULTS_SECONDS + 1, 0],
    [MONDAY + WEEK + DAY - 1, EnErrorCode.CODE_ACTIVITY_JOIN],
  ] as const;
  for (const [i, [at, code]] of tries.entries()) {
    game.now = at;
    expect(await live(player, 13, 1302 + i)).toBe(code);
  }
});

test('lists each player once over all pages, up to place 1000 or 100', async () => {
  const player = await newcomer();
  await live(player, 44, 4401);
  for (const [type, end] of [
    [List.RANK_TYPE_TOTAL, 1000],
    [List.RANK_TYPE_REGION, 100],
  ] as const) {
    const ids: string[] = [];
    for (;;) {
      // `pageRankId` is the number of entries before the page, not a page number. Using the number
      // received so far also works if a page is shorter than requested.
      const page = await list(player, type, { pageRankId: ids.length, pageCount: 250 });
      if (page.rankList.length === 0) break;
      ids.push(...page.rankList.map(({ userId }) => userId));
      // Time passes between pages, so the scores of simulated players can change. The pages must
      // still fit together.
      game.now += 30;
    }
    // The set drops duplicates, so both numbers are equal only if no player was listed twice.
    expect([ids.length, new Set(ids).size]).toEqual([end, end]);
  }
});

test('limits the stars of simulated players in the peak list and never reduces them', () => {
  const simulatedPlayers = new SimulatedPlayers(() => game.now);
  const all = [0, 1, 13, 14, 60, 500].map((week) => {
    const monday = MONDAY + week * WEEK;
    return simulatedPlayers.peak(monday, monday + 3 * DAY).map(({ value }) => value);
  });
  for (const [i, values] of all.entries()) {
    // Values are compared by index, so `peak` must return the same person at the same index each
    // week. The first week has no predecessor and needs at least 1.
    expect(values.every((value, person) => value >= (all[i - 1]?.[person] ?? 1))).toBe(true);
    expect(Math.max(...values)).toBeLessThan(16_000);
    // The last place has few stars, so that a new player has a chance to get into the peak list.
    expect(Math.min(...values)).toBeLessThan(300);
  }
});

test('shows the results on Monday to a player who returns to an old session', async () => {
  const player = await newcomer();
  await has(player, 700);
  game.now = MONDAY + WEEK + 60;
  // The player comes back with `rejoin` instead of a new login, so the results must also be
  // settled on this path.
  player.room?.connection.close();
  // The id contains the start of the finished week, not the time of the settlement.
  expect(records(await eventually(() => player.rejoin()))[0]).toMatchObject({ sRecordId: `league:${MONDAY}` });
});

test('keeps a player in the league when the event calendar starts again', async () => {
  const player = await newcomer();
  // The player was away for several weeks and must get a usable group again, at grade 1 and with
  // twelve entries.
  game.now = MONDAY + 8 * WEEK + 60;
  await has(player, 600);
  expect([await membership(player), (await list(player, List.RANK_TYPE_WEEK)).rankList.length]).toMatchObject([
    { grade: 1 },
    12,
  ]);
});

test('moves the clock to the next results with `settleLeague`', async () => {
  const player = await newcomer();
  await has(player, 700);
  // The test does not touch `game.now` here, so the control alone must end the week.
  game.server.controls.settleLeague();
  expect(records(await game.logInAgain(player))[0]).toMatchObject({ sRecordId: `league:${MONDAY}` });
});
