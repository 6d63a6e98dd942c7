/*
 * Checks the ranking requests from the outside: players upload saves to a timed server and ask for
 * lists, groups and prizes, and the tests look only at the answers. One event run of 13 days is
 * set up, and the tests move the clock by hand, because points, daily lists and settlements depend
 * on it. Most tests upload points with `earn`, read them back with `askList`, or log in again to
 * see the records of the lists that have ended. The order of the steps matters, since each upload
 * with `earn` also costs 70 minutes of the day.
 */
import { expect, test } from 'vitest';
import { SaveNotes } from '#data/parts/SaveNotes';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnMid,
  EnRankType as List,
  NcDefaultActivityRankGroupSchema,
  NcGetActivityRankGroupSchema,
  NcGetActivityRankSchema,
  NcReceiveActivityRankRewardSchema,
  NcSelectActivityRankGroupSchema,
  NsDefaultActivityRankGroupSchema,
  NsEmailListSchema,
  type NsGetActivityRank,
  NsGetActivityRankGroupSchema,
  NsGetActivityRankSchema,
} from '#schema/pb';
import { nameOf } from '../accounts/nameOf';
import { startTimedServer } from '../testing/startTimedServer';
import { partOf, type TestPlayer } from '../testing/TestPlayer';

/**
 * In seconds, like `BEGIN` and the server's clock.
 */
const DAY = 86_400;
/** Unix time in seconds of a Monday, 00:00 in UTC+8. */
const BEGIN = Date.UTC(2026, 0, 4, 16) / 1000;
/**
 * The event type of the run. It comes back as `activityType` in the settled records.
 */
const ROSE = 26;
const RUN = '2601';
const run = {
  activityId: RUN,
  type: ROSE,
  startTime: BEGIN,
  endTime: BEGIN + 13 * DAY,
  startShowTime: BEGIN,
  endShowTime: BEGIN + 14 * DAY,
  activityName: '',
  activityDesc: '',
  activityParam: '',
};

/**
 * Starts at 20:00 of the first day, so three calls of `earn` (21:10, 22:20, 23:30) still fall on
 * this day. A fourth would land at 00:40 of the next day and change the daily lists.
 */
const game = startTimedServer(BEGIN + 20 * 3600, ({ controls }) => controls.setEvents([run]));

/** Uploads a score after more than an hour, so that the server accepts high scores. */
const earn = (player: TestPlayer, exp: number) => {
  game.now += 70 * 60;
  // The fixed `buyScore` would show up if bought points were counted: a player with `exp` 1 must
  // be listed with 1, not 901.
  return player.requestErrorCode(
    game.save({ passCardData: { passCardDatas: [{ activityId: RUN, exp, buyScore: 900 }] } }),
  );
};
/**
 * `more` is spread last, so it can replace `activityId` as well as add a day or a page. Without
 * it, the request asks for the first page of today's list.
 */
const askList = async (player: TestPlayer, rankType: List, more = {}): Promise<NsGetActivityRank> =>
  partOf(
    await player.sendRequest(make(NcGetActivityRankSchema, { activityId: RUN, rankType, ...more })),
    NsGetActivityRankSchema,
  );
/**
 * The number of the group whose members share the group list, not the garden that is returned
 * beside it.
 */
const groupOf = async (player: TestPlayer) =>
  partOf(
    await player.sendRequest(make(NcGetActivityRankGroupSchema, { activityId: RUN })),
    NsGetActivityRankGroupSchema,
  ).groupRankGroup;
/**
 * Resolves to 0 if the choice was accepted, otherwise to the error code of the refusal.
 */
const choose = (player: TestPlayer, group: number) =>
  player.requestErrorCode(make(NcSelectActivityRankGroupSchema, { activityId: RUN, group }));

test("shows the same name in lists and in the player's own state", async () => {
  const player = await game.createPlayer();
  // Players without points are not listed, so one point is needed to find the name.
  await earn(player, 1);
  const { rankList } = await askList(player, List.RANK_TYPE_GROUP);
  const listed = rankList.find(({ userId }) => userId === player.uid);
  expect(listed?.nickName).toBe(nameOf(player.uid));
  expect(player.state?.player.userInfo).toMatchObject({ nickname: listed?.nickName });
});

test('lists a player from the first point, without bought points', async () => {
  const player = await game.createPlayer();
  // Rank 0 means that the player is not in the list.
  expect(await askList(player, List.RANK_TYPE_GROUP)).toMatchObject({ selfRank: 0, selfValue: 0 });
  await earn(player, 1);
  expect(await askList(player, List.RANK_TYPE_GROUP)).toMatchObject({ selfValue: 1 });
  await earn(player, 3000);
  for (const type of [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL]) {
    const { rankList, selfRank, selfValue } = await askList(player, type);
    expect([selfRank, selfValue, rankList[0]?.userId]).toEqual([1, 3000, player.uid]);
    // Ranks count from 1 without gaps, and players with equal values do not share one.
    expect(rankList.map(({ rankId }) => rankId)).toEqual(rankList.map((_, i) => i + 1));
    const values = rankList.map(({ value }) => value);
    // Sorts a copy, because `sort` changes the array in place and would then compare it with
    // itself.
    expect(values).toEqual([...values].sort((a, b) => b - a));
  }
});

test('refuses impossible scores, but accepts all points of a player who was offline', async () => {
  const [honest, forger] = [await game.createPlayer(), await game.createPlayer()];
  game.now += 3 * DAY;
  await earn(honest, 40);
  await earn(forger, 40);
  const place = async (player: TestPlayer) => {
    const { selfRank, selfValue } = await askList(player, List.RANK_TYPE_TOTAL);
    return [selfRank === 1, selfValue];
  };
  // Uploads only 4 seconds after the last save, unlike `earn`, so there is hardly any time in
  // which points could have been collected.
  const tell = async (exp: number) => {
    game.now += 4;
    await forger.requestErrorCode(game.save({ passCardData: { passCardDatas: [{ activityId: RUN, exp }] } }));
  };
  // Twenty claims take only 80 seconds of the clock. Repeating a claim must not add up to the
  // first place.
  for (let i = 0; i < 20; i++) await tell(10_000_000);
  // The test leaves open how many points are credited and only demands that they do not lead.
  expect(await place(forger)).toEqual([false, expect.any(Number)]);
  game.now += DAY;
  // A gain of 1860 points after a day away is plausible and must count in full.
  await earn(honest, 1900);
  expect(await place(honest)).toEqual([true, 1900]);
});

test.each([
  ['the run ends', run.endTime, List.RANK_TYPE_GROUP],
  ['the day ends', BEGIN + 3 * DAY, List.RANK_TYPE_DAY],
])('counts points that were collected in one visit, even if %s directly after it', async (_, end, rankType) => {
  const player = await game.createPlayer();
  // `earn` adds 70 minutes, so the 3000 points arrive 60 seconds before the end. The second save
  // follows 56 seconds later, with 4 seconds left.
  game.now = end - 71 * 60;
  await earn(player, 3000);
  game.now = end - 4;
  // Saves directly, because `earn` would move the clock past the end.
  await player.requestErrorCode(game.save({ passCardData: { passCardDatas: [{ activityId: RUN, exp: 3300 }] } }));
  game.now = end + 60;
  // Lists that have ended are reported in the state that a player gets at the login.
  const settled = (await game.logInAgain(player)).state?.player.rankSettleRecordList;
  expect(settled).toContainEqual(expect.objectContaining({ rankType, rank: 1, score: 3300 }));
});

test('counts only the points of one day in the daily lists', async () => {
  const player = await game.createPlayer();
  await earn(player, 400);
  game.now += DAY;
  // A day later nothing has been earned yet, so yesterday's 400 points must not appear in today's
  // list.
  expect(await askList(player, List.RANK_TYPE_DAY)).toMatchObject({ selfRank: 0 });
  await earn(player, 430);
  // The save holds the running total, so today's points are the difference: 430 - 400 = 30.
  expect(await askList(player, List.RANK_TYPE_DAY)).toMatchObject({ selfValue: 30 });
  expect(await askList(player, List.RANK_TYPE_DAY, { rankDay: -1 })).toMatchObject({ selfValue: 400 });
  expect(await askList(player, List.RANK_TYPE_TOTAL)).toMatchObject({ selfValue: 430 });
});

test('counts only the points of the event run in the lists of a cup', async () => {
  const player = await game.createPlayer();
  const cup = { ...run, activityId: '3001', type: 30, activityParam: '1450001' };
  game.server.controls.setEvents([cup]);
  const play = (exp: number, notes = new SaveNotes()) => {
    game.now += 600;
    // The record carries the id of another run. Only `cupId`, which equals the run's
    // `activityParam`, connects it with this event.
    const passCardData = { passCardDatas: [{ activityId: '2900', cupId: '1450001', exp }] };
    // The notes travel inside the save, in the `sendId` list of its order data.
    const resourceData = { orderData: { sendId: [...notes.write()] } };
    return player.requestErrorCode(game.save({ passCardData, resourceData }));
  };
  const ask = () => askList(player, List.RANK_TYPE_GROUP, { activityId: '3001' });
  // Without a note for this cup, the server cannot tell which points are older than the run, so
  // none count.
  await play(900);
  expect(await ask()).toMatchObject({ selfRank: 0 });
  // `before` is the total at the start of the run. The next save has 960 points, of which 960 -
  // 900 = 60 belong to the run.
  const rankedCups = { 1450001: { run: '3001', before: 900 } };
  await play(960, Object.assign(new SaveNotes(), { rankedCups }));
  expect(await ask()).toMatchObject({ selfValue: 60 });
});

test('continues the same list on the next pages, up to its end', async () => {
  const player = await game.createPlayer();
  game.now += 3 * DAY;
  const ids: string[] = [];
  for (;;) {
    // The number of entries read so far is also the index of the next one.
    const page = await askList(player, List.RANK_TYPE_TOTAL, { pageRankId: ids.length, pageCount: 100 });
    if (page.rankList.length === 0) break;
    ids.push(...page.rankList.map(({ userId }) => userId));
    // Time passes between the pages. If the list were ranked anew each time, players could move
    // across a page border and be repeated or missed.
    game.now += 30;
  }
  // More than 500 entries are also needed for the last check: a full page of 250 is then less than
  // half of the list.
  expect(ids.length).toBeGreaterThan(500);
  expect(new Set(ids).size).toBe(ids.length);
  // The server limits the length of a page, even if the request names no length or a very large one.
  for (const pageCount of [0, 1e9]) {
    const { rankList } = await askList(player, List.RANK_TYPE_TOTAL, { pageCount });
    expect(rankList.length).toBeLessThan(ids.length / 2);
  }
});

test('lets a player choose a group once in an event run, and lists all players of the group', async () => {
  const [one, two] = [await game.createPlayer(), await game.createPlayer()];
  await earn(one, 900);
  await earn(two, 800);
  // Picks a group that is not the player's own and wraps at the end: 7 gives 8, and 25 gives 1.
  const other = ((await groupOf(one)) % 25) + 1;
  // 0 and 26 lie just outside the valid groups. These refusals must not use up the only choice.
  expect([await choose(one, 0), await choose(one, 26)]).toEqual([
    EnErrorCode.CODE_INVALID_PARAM,
    EnErrorCode.CODE_INVALID_PARAM,
  ]);
  expect([await choose(one, other), await choose(two, other)]).toEqual([0, 0]);
  // A second choice is refused even if it names the group that the player is already in.
  for (const group of [other, (other % 25) + 1]) expect(await choose(one, group)).toBe(EnErrorCode.CODE_ACTIVITY_JOIN);
  expect([await groupOf(one), await groupOf(two)]).toEqual([other, other]);
  const { rankList, selfRank } = await askList(two, List.RANK_TYPE_GROUP);
  // 800 points stand directly behind the 900 of the other player, so both real players lead the
  // simulated ones.
  expect([selfRank, rankList[0]?.userId]).toEqual([2, one.uid]);
  expect(rankList.length).toBeLessThanOrEqual(30);
});

test('returns the chosen garden as the group, and ranks levels like the total', async () => {
  const player = await game.createPlayer();
  await earn(player, 5000);
  const garden = async () =>
    partOf(
      await player.sendRequest(make(NcGetActivityRankGroupSchema, { activityId: RUN })),
      NsGetActivityRankGroupSchema,
    );
  // Both garden fields stay 0 until the player has chosen, although a group is already assigned.
  expect(await garden()).toMatchObject({ totalRankGroup: 0, totalRankSubgroup: 0 });
  const proposal = await player.sendRequest(make(NcDefaultActivityRankGroupSchema, { activityId: RUN }));
  const { group } = partOf(proposal, NsDefaultActivityRankGroupSchema);
  // The proposal is a garden from 1 to 12 and can be sent back unchanged as the group.
  expect([group >= 1 && group <= 12, await choose(player, group)]).toEqual([true, 0]);
  expect(await garden()).toMatchObject({ totalRankGroup: 1, totalRankSubgroup: group });
  const levels = await askList(player, List.RANK_TYPE_PASS);
  // The player leads the level list too, so the own value must equal the first entry's, converted
  // in the same way.
  expect([levels.selfRank, levels.selfValue]).toEqual([1, levels.rankList[0]?.value]);
  // The bounds tell a level from points: the 5000 points themselves would be far too large.
  expect(levels.selfValue).toBeGreaterThan(20);
  expect(levels.selfValue).toBeLessThan(200);
});

test('evaluates past days and the event run at the login, and grants each prize once', async () => {
  const player = await game.createPlayer();
  await earn(player, 3000);
  // Neither the day nor the run has ended, so there is nothing to settle yet.
  expect((await game.logInAgain(player)).state?.player.rankSettleRecordList).toEqual([]);
  game.now += DAY;
  const first = { activityType: ROSE, rankType: List.RANK_TYPE_DAY, rank: 1, propsId: '1202001', score: 3000 };
  const next = await game.logInAgain(player);
  expect(next.state?.player.rankSettleRecordList).toMatchObject([first]);
  // This day gives no prize, because one more point is not enough for the first three places of the day.
  await earn(next, 3001);
  game.now = run.endTime + 60;
  // The event run is over, so these points do not count.
  await earn(next, 9000);
  const last = await game.logInAgain(next);
  // The day's prize was not claimed for a week, so it was sent by mail.
  const { emails } = partOf(await last.sendRequest(EnMid.MID_NC_EMAIL_LIST), NsEmailListSchema);
  // The text looked for names the first place, which leaves out other mails.
  const letters = emails.filter(({ content }) => content.includes('第 1 名'));
  expect(letters).toMatchObject([{ rewards: [{ amount: 15 }, { amount: 60 }, { itemId: '10227' }] }]);
  const records = last.state?.player.rankSettleRecordList as { sRecordId: string }[];
  // The score is 3001, not 9000, and the day's record is gone because its prize went out by mail.
  expect(records).toMatchObject([{ rankType: List.RANK_TYPE_GROUP, rank: 1, propsId: '1202004', score: 3001 }]);
  for (const { sRecordId } of records) {
    const claim = make(NcReceiveActivityRankRewardSchema, { sRecordId });
    // The same claim is sent twice: the first grants the prize, the second is refused.
    expect([await last.requestErrorCode(claim), await last.requestErrorCode(claim)]).toEqual([
      0,
      EnErrorCode.CODE_GOT_REWARD,
    ]);
  }
  // Even when the event is no longer listed, a later login must not bring the claimed records
  // back.
  game.server.controls.setEvents([]);
  game.now += 5 * DAY;
  expect((await game.logInAgain(last)).state?.player.rankSettleRecordList).toEqual([]);
});

test('evaluates the same list for all players, however late they log in', async () => {
  const [one, two] = [await game.createPlayer(), await game.createPlayer()];
  await earn(one, 3000);
  await earn(two, 2900);
  game.now += DAY;
  // These points belong to the next day. The first day must still be settled with 3000.
  await earn(one, 9000);
  const rank = async (player: TestPlayer) => (await game.logInAgain(player)).state?.player.rankSettleRecordList;
  expect(await rank(one)).toMatchObject([{ rank: 1, score: 3000 }]);
  // By now the run is over as well, so the second player gets the first day and the group list at
  // one login.
  game.now += 20 * DAY;
  expect(await rank(two)).toMatchObject([{ rank: 2, score: 2900 }, { rankType: List.RANK_TYPE_GROUP }]);
});

test('ends all lists of a player once with `settleRankings`', async () => {
  const player = await game.createPlayer();
  await earn(player, 3000);
  for (let times = 0; times < 2; times++) game.server.controls.settleRankings(player.uid);
  // Two records, not four: the second call finds nothing left to end.
  expect((await game.logInAgain(player)).state?.player.rankSettleRecordList).toHaveLength(2);
});

test('refuses unknown lists and ignores impossible scores', async () => {
  const player = await game.createPlayer();
  const ask = (fields: object) =>
    player.requestErrorCode(make(NcGetActivityRankSchema, { activityId: RUN, ...fields }));
  // Only 0 and -1 are valid for `rankDay`. The first request names no list, so its refusal
  // concerns the event alone.
  expect([await ask({ activityId: '9' }), await ask({ rankType: 99 }), await ask({ rankDay: 3 })]).toEqual([
    EnErrorCode.CODE_ACTIVITY_NOT_FOUND,
    EnErrorCode.CODE_INVALID_PARAM,
    EnErrorCode.CODE_INVALID_PARAM,
  ]);
  // An impossible score is not cut down to a possible one. The player stays unlisted, as if
  // nothing had been uploaded.
  for (const odd of [1e300, Number.POSITIVE_INFINITY, -5]) {
    await earn(player, odd);
    expect((await askList(player, List.RANK_TYPE_GROUP)).selfRank).toBe(0);
  }
});
