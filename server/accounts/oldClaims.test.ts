/*
 * Plays eight rounds of two events with one player, then checks that the account's text has
 * stopped growing and that rewards paid earlier stay refused. A round moves the shared clock
 * forward, so the rounds must run in ascending order. `playRound` returns the claiming requests,
 * which the test collects and sends again at the end.
 */
import { expect, test } from 'vitest';
import { make } from '#schema/codec';
import {
  NcJoinFiveGroupRankSchema,
  NcReceiveActivityRankRewardSchema,
  NcReceiveFiveGroupRankRewardSchema,
} from '#schema/pb';
import { BEGIN, DAY, eventRun } from '../testing/eventRun';
import { startTimedServer } from '../testing/startTimedServer';
import { type TestPlayer, uploadOf } from '../testing/TestPlayer';
import { accountText } from './accountText';

const [RANKED, RACE, DAYS] = [26, 32, 30];
const game = startTimedServer(BEGIN);

/**
 * Plays a race and a ranking to the end and claims their rewards. Returns the requests that claimed them, and the
 * player after the next login.
 */
async function playRound(player: TestPlayer, round: number) {
  // The ids differ per round, so claims of one round cannot match events of another: round 2 gives
  // 22601 and 23201.
  const [ranking, race] = [String(round * 10_000 + 2601), String(round * 10_000 + 3201)];
  const shift = (run: ReturnType<typeof eventRun>) => ({
    ...run,
    startTime: run.startTime + round * DAYS * DAY,
    startShowTime: run.startShowTime + round * DAYS * DAY,
    endTime: run.endTime + round * DAYS * DAY,
    endShowTime: run.endShowTime + round * DAYS * DAY,
  });
  game.server.controls.setEvents([shift(eventRun(ranking, RANKED, 6)), shift(eventRun(race, RACE, 6))]);
  game.now = BEGIN + round * DAYS * DAY + 3600;
  const save = () => {
    const passCardData = { passCardDatas: [{ activityId: ranking, exp: 1500 }] };
    const spaceTravelData = { activityId: race, biStage: 1, currentScore: 55 };
    return uploadOf(1, { passCardData, spaceTravelData });
  };
  await player.requestErrorCode(make(NcJoinFiveGroupRankSchema, { activityId: race, level: 1 }));
  game.now += 2 * 3600;
  await player.requestErrorCode(save());
  const prize = make(NcReceiveFiveGroupRankRewardSchema, { activityId: race, level: 1, rank: 1 });
  expect(await player.requestErrorCode(prize)).toBe(0);
  game.now += 7 * DAY;
  const next = await game.logInAgain(player);
  const records = (next.state?.player.rankSettleRecordList ?? []) as { sRecordId: string }[];
  const due = records.map(({ sRecordId }) => make(NcReceiveActivityRankRewardSchema, { sRecordId }));
  // Without this check, an empty list would let the loop below pass without claiming anything.
  expect(due.length).toBeGreaterThan(0);
  for (const each of due) expect(await next.requestErrorCode(each)).toBe(0);
  expect(await next.requestErrorCode(save())).toBe(0);
  return { next, claims: [prize, ...due] };
}

test('removes old claims from an account, but never grants their rewards again', async () => {
  let player = await game.createPlayer();
  const paid: { readonly $typeName: string }[] = [];
  const sizes: number[] = [];
  for (let round = 0; round < 8; round++) {
    const { next, claims } = await playRound(player, round);
    player = next;
    paid.push(...claims);
    sizes.push(accountText(game.server.accounts.find(player.uid) ?? expect.fail()).length);
  }
  // After the eighth round the text may be less than 2% longer than after the fourth. A missing
  // size counts as 0 and fails the test.
  expect(sizes[7]).toBeLessThan((sizes[3] ?? 0) * 1.02);
  const again = await game.logInAgain(player);
  const codes = await Promise.all(paid.map((each) => again.requestErrorCode(each)));
  // Code 0 means success, so `Boolean` demands that the repeated requests all fail.
  expect(codes.every(Boolean)).toBe(true);
});
