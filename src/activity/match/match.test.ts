/*
 * Checks how EventMatch searches, joins, ranks players and claims a prize, against a scripted
 * server and a record in memory. Tests fill `replies`, `claims` and `uploads`, which the requests
 * consume from the front, and `asked` logs each match request with the second at which it was
 * sent. The queues, the record and the match are module variables that are set anew before each
 * test. Time moves only when a test moves it, so the expected seconds are exact.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ClaimResult } from '#common/rewards/serverRewards';
import { PlayerManager } from '#data/PlayerManager';
import { Stage } from '#hosts/headless/Stage';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { NsReceiveFiveGroupRankRewardSchema, RankEntrySchema } from '#schema/pb';
import { EventMatch, type MatchState, type MatchUpdate } from './EventMatch';

type Reply = MatchUpdate | undefined;

/**
 * Record with the fields that EventMatch reads and writes. `begin` clears the score but leaves
 * `state` alone, so a changed state comes from EventMatch or from the test itself. `paid` counts
 * the calls of `markClaimed`, which shows a prize that was recorded twice.
 */
class Saved {
  state: MatchState = 'away';
  match = 2;
  score = 0;
  place = 0;
  paid = 0;
  begin(match: number): void {
    Object.assign(this, { match, score: 0 });
  }
  markClaimed(): void {
    this.paid++;
  }
}

let stage: Stage;
let record: Saved;
let match: EventMatch;
let seconds: number;
let asked: string[];
/** Responses to the next requests. A promise is a late response. If the list is empty, the response is lost. */
let replies: (Reply | Promise<Reply>)[];
let claims: ClaimResult[];
let uploads: boolean[];
const event = { isPlayable: true, isActivityOnline: true };

/** Returns the response to a request: the next one of `replies` by default. */
type Answer = (question: string) => Promise<Reply>;
const nextReply: Answer = async () => replies.shift();

beforeEach(() => {
  stage = new Stage();
  stage.entry.addManager(PlayerManager).userData.playerData.userId = 'me';
  uploads = [];
  vi.spyOn(PlayerManager, 'upload').mockImplementation(async () => uploads.shift() ?? true);
  [record, seconds, asked, replies, claims] = [new Saved(), 0, [], [], []];
  // `event` is one object that all tests share, so its flags are restored here.
  Object.assign(event, { isPlayable: true, isActivityOnline: true });
  // Must come after the new record is assigned, because `newMatch` hands over the `record` of that
  // moment.
  match = newMatch({ first: 10, step: 10, most: 60 });
});

function newMatch(
  waits: { readonly first: number; readonly step: number; readonly most: number },
  answer = nextReply,
): EventMatch {
  // Reads `seconds` when the request is sent, not when the match is created. The match number that
  // EventMatch passes is not logged.
  const ask = (question: string) => () => {
    asked.push(`${question} ${seconds}`);
    return answer(question);
  };
  const desk = {
    join: ask('join'),
    search: ask('search'),
    requestPlayers: ask('look'),
    claim: async () => claims.shift() ?? { outcome: 'unanswered' as const },
  };
  return new EventMatch({ event, record, requests: desk, waits, updateIntervalSeconds: 130 });
}

async function pass(more: number): Promise<void> {
  for (const end = seconds + more; seconds < end; ) {
    // Counts up before the timers run, so that a request sent by the first tick is logged with
    // second 1.
    seconds++;
    await stage.seconds(1);
  }
}

const players = (...scores: readonly (readonly [string, number])[]): MatchUpdate => ({
  state: 'playing',
  players: scores.map(([userId, value]) => make(RankEntrySchema, { userId, value })),
});

// The gaps between searches are the waits. With 10, 10 and 60 they are 10, 20, 30, 40, 50, 60 and
// 60 seconds. A first wait of 0 still needs one tick, so that search comes at second 1, and the
// next one 9 seconds later.
test.each([
  [{ first: 10, step: 10, most: 60 }, [10, 30, 60, 100, 150, 210, 270]],
  [{ first: 0, step: 9, most: 30 }, [1, 10, 28, 55, 85, 115, 145, 175, 205, 235, 265]],
])('waits longer before each search: %o', async (waits, moments) => {
  match = newMatch(waits);
  record.state = 'searching';
  match.start();
  // A second start must not add another timer, which would double the ticks and halve the waits.
  match.start();
  await pass(270);
  expect(asked).toEqual(moments.map((moment) => `search ${moment}`));
});

test('sends one request for several joins, finds the players, and updates them regularly', async () => {
  // The lost response at second 10 makes the next search wait 20 seconds. The match found at
  // second 30 has its list requested at the next tick, 31, and again 130 seconds later, at 161.
  replies = [{ state: 'searching' }, undefined, { state: 'playing' }, players(['a', 3], ['me', 0])];
  match.start();
  expect(await Promise.all([match.join(), match.join()])).toEqual([true, true]);
  await pass(170);
  expect(asked).toEqual(['join 0', 'search 10', 'search 30', 'look 31', 'look 161']);
  expect([record.state, record.place]).toEqual(['playing', 2]);
  expect([await match.join(), asked.length]).toEqual([false, 5]);
});

test('joins the match that the server names, and stops after three retries', async () => {
  const other: MatchUpdate = { state: 'none', match: 5 };
  record.score = 9;
  replies = [other, { state: 'searching' }];
  expect([await match.join(), record.match, record.score, record.state]).toEqual([true, 5, 0, 'searching']);
  record.state = 'away';
  record.score = 9;
  replies = Array(9).fill(other);
  // The record already has match 5, so `begin` is not called and the score stays 9. One attempt
  // and three retries use four of the nine replies, which leaves five.
  expect([await match.join(), record.score, replies.length]).toEqual([false, 9, 5]);
  // The upload of the save fails, so the player can't join.
  uploads = [false];
  expect([await match.join(), replies.length]).toEqual([false, 5]);
});

test('finds out by a search that a join has worked if its response was lost', async () => {
  replies = [undefined, { state: 'searching' }];
  expect([await match.join(), record.state]).toEqual([true, 'searching']);
});

test('ignores late and lost responses, and leaves a match only if the server says so', async () => {
  let arrive: (news: Reply) => void = () => {};
  replies = [new Promise<Reply>((resolve) => (arrive = resolve)), { state: 'playing' }];
  record.state = 'searching';
  match.start();
  await pass(30);
  // The search of second 10 is still open, while that of second 30 has found a match. The late
  // response belongs to an outdated search and must not turn 'over' back into 'playing'.
  Object.assign(record, { state: 'over', match: 3 });
  arrive({ state: 'playing' });
  await pass(1);
  expect(record.state).toBe('over');

  record.state = 'playing';
  replies = [undefined, players(['me', 1])];
  expect([await match.updatePlayers(), record.state]).toEqual([false, 'playing']);
  const slow = match.updatePlayers();
  // The match changes while its list is on the way, so the list that arrives belongs to match 3
  // and is dropped.
  record.begin(4);
  expect([await slow, match.players]).toEqual([false, []]);
  // The server names another match, and the player joins it at once.
  replies = [{ state: 'none', match: 5 }, { state: 'searching' }];
  await match.updatePlayers();
  expect([record.state, record.match, asked.at(-1)]).toEqual(['searching', 5, `join ${seconds}`]);

  record.state = 'playing';
  replies = [{ state: 'away' }];
  expect([await match.updatePlayers(), record.state]).toEqual([false, 'away']);
  record.state = 'searching';
  replies = [{ state: 'away' }];
  // The tick in the state 'over' has reset the wait to 10 seconds, so one search falls into these
  // 30 seconds. It takes the only reply.
  await pass(30);
  expect([record.state, replies]).toEqual(['away', []]);
});

test('ranks the player by their own score before the server knows it', async () => {
  record.state = 'playing';
  record.score = 12;
  replies = [players(['a', 20], ['b', 12], ['me', 1])];
  await match.updatePlayers();
  // The player counts with 12 points instead of the server's 1, so 11 are unreported. The tie with
  // b keeps the order of the list, which gives place 3.
  expect([record.place, match.unreportedPoints]).toEqual([3, 11]);
  record.score = 21;
  match.sortPlayers();
  expect([record.place, match.players.map(({ userId, rankId }) => userId + rankId)]).toEqual([1, ['me1', 'a2', 'b3']]);
});

test('gives players with equal scores the places of the server, in whatever order it lists them', async () => {
  const rankList = [
    { userId: 'a', value: 7, rankId: 3 },
    { userId: 'me', value: 7, rankId: 2 },
    { userId: 'b', value: 9, rankId: 1 },
  ];
  record.state = 'playing';
  replies = [{ state: 'playing', players: rankList.map((each) => make(RankEntrySchema, each)) }];
  await match.updatePlayers();
  expect([record.place, match.players.map(({ userId }) => userId)]).toEqual([2, ['b', 'me', 'a']]);
});

test('waits before the next request if the server refuses the list of players of the match that it has found', async () => {
  record.state = 'playing';
  // The server refuses each list but finds the same match again. Without the reset of the interval
  // after the join, every tick would request the list again.
  match = newMatch({ first: 0, step: 9, most: 30 }, async (question) => {
    if (question === 'look') return { state: 'none' };
    return question === 'search' ? { state: 'playing' } : undefined;
  });
  match.start();
  await pass(240);
  expect(asked.filter((question) => question.startsWith('look')).length).toBeLessThanOrEqual(3);
});

test("shows the winner's place after the save was uploaded, or after a timeout", async () => {
  record.state = 'playing';
  record.score = 5;
  replies = [players(['a', 5], ['me', 5])];
  await match.onFinished();
  expect(record.place).toBe(2);
  // This upload never ends, so only the limit of 8 seconds can finish `onFinished`. The clock
  // moves on by 10.
  vi.mocked(PlayerManager.upload).mockReturnValueOnce(new Promise(() => {}));
  let isShown = false;
  void match.onFinished().then(() => (isShown = true));
  stage.host.clock.forward(10_000);
  await pass(1);
  expect(isShown).toBe(true);
});

test('marks a prize as claimed if the server grants it now or has done so before, and can claim it again otherwise', async () => {
  const paid: ClaimResult = { outcome: 'granted', content: make(NsReceiveFiveGroupRankRewardSchema) };
  record.state = 'playing';
  claims = [{ outcome: 'unanswered' }, { outcome: 'refused', code: EnErrorCode.CODE_INVALID_REWARD }, paid];
  const counts = [];
  // Each claim is awaited before the next, because simultaneous claims would share one request.
  // Only the granted one raises `paid`.
  for (let i = 0; i < 3; i++) counts.push([(await match.claim()).outcome, record.paid]);
  expect(counts).toEqual([
    ['unanswered', 0],
    ['refused', 0],
    ['granted', 1],
  ]);
  claims = [{ outcome: 'refused', code: EnErrorCode.CODE_GOT_REWARD }];
  await Promise.all([match.claim(), match.claim()]);
  // The refusal says that the prize was granted before, so it is recorded as claimed. Both calls
  // share one request, so `paid` rises by one, from 1 to 2.
  expect(record.paid).toBe(2);
});
