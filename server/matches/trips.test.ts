/*
 * Plays whole dice trips against a server whose clock stands still until a test sets `game.now`.
 * The helpers below wrap the requests for joining, searching, the room, the ranking and the prize,
 * and each returns just the part of the reply that a test compares. The player's score reaches the
 * server inside a save, so a test first uploads a `trip` and then looks at the ranking or claims.
 * Order matters throughout: join, let ten seconds pass, upload the score, claim.
 */
import { expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  type ChristmasData,
  EnMid,
  NcGetActivityRankSchema,
  NcJoinRichManSchema,
  NcReceiveRichManRewardSchema,
  NcSearchRichManDataSchema,
  NcSearchRichManSchema,
  NsEmailListSchema,
  NsGetActivityRankSchema,
  NsReceiveRichManRewardSchema,
  NsSearchRichManDataSchema,
  NsSearchRichManSchema,
  EnActivityMatchType as State,
} from '#schema/pb';
import { BEGIN, DAY, eventRun } from '../testing/eventRun';
import { startTimedServer } from '../testing/startTimedServer';
import { partOf, type TestPlayer } from '../testing/TestPlayer';

const activityId = '4301';
const event = eventRun(activityId, 43, 3);
const { ACTIVITY_MATCH_TYPE_NONE: NONE, ACTIVITY_MATCH_TYPE_MATCH: SEARCHING } = State;
const FOUND = State.ACTIVITY_MATCH_TYPE_SUCCESS;

const game = startTimedServer(BEGIN + 3600, ({ controls }) => controls.setEvents([event]));

/**
 * A save in which the player has the given progress in this event. The score in `matchScore` is
 * what the server compares with the goal.
 */
const trip = (more: Partial<Omit<ChristmasData, '$typeName' | '$unknown'>>) =>
  game.save({ activityData: { christmasData: { activityId, ...more } } });
const join = (player: TestPlayer) => player.requestErrorCode(make(NcJoinRichManSchema, { activityId }));
const search = async (player: TestPlayer) =>
  partOf(await player.sendRequest(make(NcSearchRichManSchema, { activityId })), NsSearchRichManSchema).state;
const room = async (player: TestPlayer) =>
  partOf(await player.sendRequest(make(NcSearchRichManDataSchema, { activityId })), NsSearchRichManDataSchema);
const list = async (player: TestPlayer) =>
  partOf(await player.sendRequest(make(NcGetActivityRankSchema, { activityId })), NsGetActivityRankSchema).rankList;
const claim = (more = {}) => make(NcReceiveRichManRewardSchema, { activityId, rank: 1, ...more });
/**
 * Joins a match and lets ten seconds pass, after which the search has found the other players. The
 * clock is shared, so several calls in a row also move it on for the players who joined before.
 */
const begin = async (player: TestPlayer) => {
  expect(await join(player)).toBe(0);
  game.now += 10;
};

test('grants the prize of a trip once the player reaches the goal, then allows the next trip', async () => {
  const player = await game.createPlayer();
  // The elements of these arrays are awaited from left to right, so each request sees the effects
  // of the one before it.
  expect([await search(player), await player.requestErrorCode(claim())]).toEqual([NONE, Code.CODE_ACTIVITY_NOT_JOIN]);
  expect(await player.requestErrorCode(make(NcSearchRichManDataSchema, { activityId }))).toBe(
    Code.CODE_ACTIVITY_NOT_JOIN,
  );
  // The second join is refused because the first match still has an unclaimed prize.
  expect([await join(player), await search(player), await join(player)]).toEqual([
    0,
    SEARCHING,
    Code.CODE_ACTIVITY_JOIN,
  ]);
  game.now += 10;
  const first = await room(player);
  expect([await search(player), first.config?.rankGift.length]).toEqual([FOUND, 4]);
  // The goal is read from the reply, so the test still holds if the tables change.
  const target = first.config?.target ?? 0;

  // One point below the goal, the highest score that must not win a prize yet.
  await player.requestErrorCode(trip({ rewardCnt: 1, matchScore: target - 1, selfGridId: '17' }));
  const players = await list(player);
  expect(players).toHaveLength(4);
  // The field `selfGridId` of the save comes back as `extraParam` in the ranking. The simulated
  // players need a position above 0 there too.
  expect(players.find(({ userId }) => userId === player.uid)).toMatchObject({ value: target - 1, extraParam: '17' });
  for (const { extraParam } of players) expect(Number(extraParam)).toBeGreaterThan(0);
  expect(await player.requestErrorCode(claim())).toBe(Code.CODE_ACTIVITY_NOT_ARRIVE);

  // The save with the last points is sent with the claim.
  const reply = await player.sendRequest(claim({ rank: 4, saveData: trip({ rewardCnt: 1, matchScore: target }) }));
  expect(partOf(reply, NsReceiveRichManRewardSchema).change?.changes.length).toBeGreaterThan(0);
  // The claimed match stays the last one of the run. A second claim therefore gets its own error
  // code, while a search acts as if the player had not joined.
  expect([await player.requestErrorCode(claim()), await search(player)]).toEqual([Code.CODE_GOT_REWARD, NONE]);

  await begin(player);
  expect((await room(player)).mapId).not.toBe(first.mapId);
  // The save still contains the score of the first match.
  expect((await list(player)).find(({ userId }) => userId === player.uid)?.value).toBe(0);
});

test('keeps a prize while the event is visible and sends it by mail afterwards, but only for finished trips', async () => {
  // One player claims in time, one reaches the goal but does not claim, and one stays a point
  // short.
  const [there, away, late] = [await game.createPlayer(), await game.createPlayer(), await game.createPlayer()];
  for (const player of [there, away, late]) await begin(player);
  const target = (await room(there)).config?.target ?? 0;
  for (const player of [there, away]) await player.requestErrorCode(trip({ rewardCnt: 1, matchScore: target }));
  await late.requestErrorCode(trip({ rewardCnt: 1, matchScore: target - 1 }));
  // The event is over but still visible: prizes can be claimed, but no new match can begin.
  game.now = event.endTime + 60;
  const [back, unfinished] = [await game.logInAgain(there), await game.logInAgain(late)];
  expect(await back.requestErrorCode(claim())).toBe(0);
  expect([await unfinished.requestErrorCode(claim()), await join(back)]).toEqual([
    Code.CODE_ACTIVITY_NOT_ARRIVE,
    Code.CODE_ACTIVITY_END,
  ]);
  // Nothing of the event is visible any more. The mails are counted after a new login.
  game.now = event.endShowTime + DAY;
  const mails = async (player: TestPlayer) => {
    const { emails } = partOf(
      await (await game.logInAgain(player)).sendRequest(EnMid.MID_NC_EMAIL_LIST),
      NsEmailListSchema,
    );
    return emails.filter(({ title }) => title.includes('比赛')).length;
  };
  // The first player has claimed already and must not get the prize twice. The last one did not
  // finish, so there is nothing to send.
  expect([await mails(there), await mails(away), await mails(late)]).toEqual([0, 1, 0]);
});
