/*
 * Checks the rules of the event without its pages: gaining fans, ending rounds, the opponent's
 * progress, titles and the save. The tests drive the rules directly or move the time of the event,
 * and then read the record. `beforeEach` opens an event whose rules have started, and tests that
 * need a board or a prepared save open their own. A round must have an opponent before fans count,
 * which is why many tests begin with `findOpponent`.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { FansWarLevelModel } from '#config/generated/models';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import { GuideManager } from '#guide/GuideManager';
import { FansWarController, PlayerStatus } from './FansWarController';
import { FansWarData } from './FansWarData';
import { roundAt } from './rounds';

let event: OpenEvent<FansWarController>;
let rules: FansWarController;
const data = () => rules.record ?? expect.fail();
const energy = () => event.save.resData.getResourceByType(ResourceType.Power);
/**
 * Number of fans that the player and the opponent share in the current round.
 */
const pool = () => rules.round?.fansCount ?? 0;
/** Joins the event and waits until an opponent was found. */
const findOpponent = async () => {
  rules.join();
  rules.beginMatch();
  await event.stage.seconds(6);
  expect(rules.curPlayerStatus).toBe(PlayerStatus.FIGHTING);
};

beforeEach(() => {
  event = openEvent(FansWarController, { startsRules: true });
  rules = event.rules;
});

it('gives fans for merges after the player has joined and an opponent was found', async () => {
  // Attaches the rules to the merges of the board. Without this import, merging items would give
  // no fans.
  await import('./register');
  const { board, stage, ...opened } = openEvent(FansWarController, { board: true, startsRules: true });
  // Replaces the event from `beforeEach`, which has no board, so that `data` and `findOpponent`
  // use the new one.
  [event, rules] = [{ stage, ...opened }, opened.rules];
  const merge = () => {
    board.replaceItems({ '3,4': '10001', '4,4': '10001' });
    const options = { isAutoMerge: false, autoMergeStep: 0, boardType: board.data.boardType };
    board.drag.mergeBoardGridWith(board.at('3,4'), board.at('4,4'), options);
  };
  // The player has not joined yet, so this merge must not count.
  merge();
  expect(data().accumScore).toBe(0);
  await findOpponent();
  merge();
  expect([data().accumScore, data().curRoundPlayerScore, data().record.length]).toEqual([20, 20, 1]);
  await event.at(48);
  merge();
  expect(data().accumScore).toBe(20);
});

it.each([
  ['a new player without a search for an opponent', false],
  ['a player who has seen the tutorial with a search for an opponent', true],
])('starts the game for %s', (_, knowsStage) => {
  event.stage.entry.addManager(GuideManager);
  // The finished tutorial is what lets `gameStart` search for an opponent by itself. A new player
  // has to see the tutorial first.
  if (knowsStage) event.save.playerData.finishGuides.add('FansWarMatchingViewChecker');
  rules.join();
  // Starts the game again with the same save.
  const later = event.stage.controller(class extends FansWarController {});
  later.gameStart();
  expect(later.isMatching).toBe(knowsStage);
});

it('limits the last gain to the remaining fans, and ends a round only once, with its bonus', async () => {
  await findOpponent();
  // 10 merges at 20 fans give the opponent 200. The player's 1000 merges are then cut to the
  // remaining fans of the round, and the two later calls change nothing.
  rules.addAIScore(10);
  rules.addUserScore(1000);
  rules.addUserScore();
  rules.addAIScore();
  const [won, bonus] = [pool() - 200, rules.round?.rewardFans ?? 0];
  expect([data().curRoundPlayerScore, data().curRoundAiScore, data().accumScore]).toEqual([won, 200, won]);
  // The second call returns undefined because the first has already ended the round. This keeps
  // the bonus from being paid twice.
  expect([rules.settleRound(), rules.settleRound()]).toEqual([{ isWon: true, bonus }, undefined]);
  expect([data().accumScore, data().winRounds, rules.curPlayerStatus]).toEqual([won + bonus, 1, PlayerStatus.MATCHING]);
});

it('counts a draw as a win, and gives no bonus for a lost round', async () => {
  await findOpponent();
  // One merge gives 20 fans, so `pool() / 40` merges give half of them. In a round of 400 fans,
  // that is 10 merges and 200 fans. The opponent's gain is limited to the other half, which makes
  // a draw.
  rules.addUserScore(pool() / 40);
  rules.addAIScore(1000);
  expect(rules.settleRound()?.isWon).toBe(true);
  rules.beginMatch();
  await event.stage.seconds(6);
  const before = data().accumScore;
  rules.addAIScore(1000);
  expect([rules.settleRound(), data().accumScore, data().winRounds]).toEqual([{ isWon: false, bonus: 0 }, before, 1]);
});

it('gives the opponent fans every minute', async () => {
  await findOpponent();
  // Set after the search, so that the search still takes its usual random time. With 0.5, a random
  // factor lies in the middle of its range.
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  for (let merge = 0; merge < 4; merge++) rules.addUserScore();
  await event.stage.seconds(61);
  // The opponent makes 2 merges, plus 0.45 for each of the player's 4 gains. This is 3.8, rounded down to 3. Each merge
  // gives 20 fans.
  expect(data().curRoundAiScore).toBe(60);
});

it('gives the opponent the fans of one merge for each minute in which the game was closed', () => {
  // Opened without starting the rules, so that the record can be prepared before `gameStart` reads
  // it.
  event = openEvent(FansWarController);
  rules = event.rules;
  // 210 seconds are 3 full minutes and a remainder of 30 seconds that does not count. At 20 fans
  // for each minute, the opponent gets 60.
  const aiLastTime = TickManager.timestamp - 210;
  Object.assign(data(), { isParticipated: true, accumRounds: 1, curRoundAiId: '2', aiLastTime });
  rules.gameStart();
  expect(data().curRoundAiScore).toBe(60);
});

it('grants one title after another, and repeats the reward after the last one', () => {
  const last = FansWarLevelModel.modelsArray.at(-1) ?? expect.fail();
  // 1800 fans are enough for two titles. Each call grants one of them, and the third call finds
  // nothing to grant.
  Object.assign(data(), { isParticipated: true, accumScore: 1800 });
  const before = energy();
  expect([
    rules.grantTitleReward().length,
    energy() - before,
    rules.grantTitleReward().length,
    rules.grantTitleReward(),
  ]).toEqual([1, 15, 1, []]);
  // Each title after the table needs 2500 more fans. 2600 are enough for one such title, but not
  // for the second at 5000.
  Object.assign(data(), { accumScore: last.fansCount + 2600, rewardLevel: last.level });
  expect([rules.nextTitle.fansCount, rules.grantTitleReward().length, rules.grantTitleReward()]).toEqual([
    last.fansCount + 2500,
    1,
    [],
  ]);
  expect(data().rewardLevel).toBe(last.level + 1);
});

it('grants a won round and all titles once if the player comes back after the event', async () => {
  await findOpponent();
  rules.addUserScore(1000);
  // Leaves the round complete but not settled. Its bonus is still to be added to these 590 fans,
  // and then the titles are granted.
  data().accumScore = 590;
  const before = energy();
  await event.at(24 * 9);
  expect([energy() - before, data().rewardLevel, rules.isRoundComplete]).toEqual([15, 1, false]);
  // A new run of the event resets the record. The energy must stay the same, as a second
  // settlement would raise it again.
  event.begin(2);
  expect([energy() - before, data().accumScore, data().activityId, rules.isParticipated]).toEqual([15, 0, '2', false]);
});

it('repeats the marked rounds after the end of the table', () => {
  // The table has 6 rows, so index 5 is the last one. After it, rounds 4, 5 and 6 repeat: index 9
  // gives (9 - 6) % 3 = 0, which is round 4 again.
  expect([5, 6, 7, 8, 9].map((index) => roundAt(index)?.round)).toEqual([6, 4, 5, 6, 4]);
});

it('is unchanged after it was saved and loaded', () => {
  // Uses values that differ from those of a new record, so that a field lost in saving is noticed.
  const before = Object.assign(new FansWarData(), {
    isParticipated: true,
    record: [1, 2],
    curRoundAiId: '3',
    winRounds: 2,
  });
  expect(new FansWarData().deserialization(before.serialization())).toEqual(before);
});
