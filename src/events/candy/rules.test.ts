/*
 * Checks how candies are earned and spent, and when the town opens or a match is joined, on the
 * rules alone. Each test starts a new event with 40 candies, and `joinMatch` is replaced so that
 * no server is needed. `merge` and `produce` send results to the rules as the board would, and the
 * tests compare `candyNum` before and after.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import '#board/rules/allRules';
import { newItem } from '#board/items/newItem';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { BornResult } from '#board/rules/BornResult';
import { MergeResult } from '#board/rules/MergeResult';
import { unsentPlay } from '#data/sync/unsentPlay';
import { ZERO } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { PrefUtils } from '#framework/host/PrefUtils';
import { CandyController } from './CandyController';
import { CandyMatchData, CandyMatchState } from './CandyMatchData';
import { CandyViewController } from './CandyViewController';

/**
 * An item whose merge gives candies, one that is too small, and one from another board.
 */
const [GOOD, PLAIN, OF_A_CUP] = ['10003', '10002', '20042'] as const;
let event: OpenEvent<CandyController>;
let rules: CandyController;
const data = () => rules.record ?? expect.fail();
/**
 * Calls both handlers in the order of the game: first the candies are counted, then the next step
 * is shown with the new number.
 */
const merge = (id: string = GOOD) => {
  const result = MergeResult.success.setNextItemId(id);
  rules.countMerge(result, ZERO);
  rules.showStepAfterMerge(result);
};
/** Returns the number of candies that each of several merges gives. */
const gains = (merges: number) =>
  Array.from({ length: merges }, () => {
    const before = data().candyNum;
    merge();
    return data().candyNum - before;
  });

beforeEach(() => {
  event = openEvent(CandyController, { startsRules: true });
  rules = event.rules;
  // The attempt to join fails, so the match state changes only where a test sets it.
  vi.spyOn(rules.town, 'joinMatch').mockResolvedValue(false);
});

// The pattern repeats after 11 pairs: ten pairs give 1 candy each and the eleventh gives 2. 22
// pairs thus give 24 candies, far below the limit of 100.
test('gives a candy for one of two merges, and two candies each eleventh time, until the jar is full', () => {
  data().candyNum = 0;
  const pairs = Array.from({ length: 22 }, () => gains(2).reduce((sum, gain) => sum + gain, 0));
  expect(pairs).toEqual([...Array(10).fill(1), 2, ...Array(10).fill(1), 2]);
  // Four merges would give 2 candies, 99 + 2 = 101, but the jar stops at 100.
  data().candyNum = 99;
  gains(4);
  expect(data().candyNum).toBe(100);
});

test.each([
  ['merges of small items', () => merge(PLAIN)],
  ['merges on other boards', () => merge(OF_A_CUP)],
  ['productions without doubled energy', () => produce()],
])('%s give no candies', (_, play) => {
  // Ten plays would give 5 candies if they counted, so an unchanged 40 shows that none did.
  for (let i = 0; i < 10; i++) play();
  expect(data().candyNum).toBe(40);
});

/**
 * Uses the small item on purpose: its merge gives nothing, so candies can come only from the
 * doubled energy.
 */
function produce(): void {
  const result = BornResult.success.setBornItem(newItem(PLAIN));
  result.producerId = '10111';
  rules.countProduction(result, ZERO);
}

test('productions with doubled energy give candies like merges', () => {
  PrefUtils.setBool(BoardFuncHelper.doubleBetPrefKeyFrom(ResourceType.Power), true);
  for (let i = 0; i < 4; i++) produce();
  expect(data().candyNum).toBe(42);
});

test('gives no candies after play, below the required level, and while a reward is unclaimed', async () => {
  event.save.playerData.level = 9;
  gains(4);
  // The level is raised again so that the next four merges are stopped by the unclaimed reward and
  // not by the level.
  event.save.playerData.level = 20;
  data().matchState = CandyMatchState.END;
  gains(4);
  data().matchState = CandyMatchState.WAITING;
  await event.at(49);
  gains(4);
  expect(data().candyNum).toBe(40);
});

test('opens the town after each merge until the reward of the finished match is claimed', () => {
  const town = event.stage.controller(CandyViewController);
  // Replaced by an empty function, so that the calls are counted without opening the page.
  const shown = vi.spyOn(town, 'showView').mockImplementation(() => {});
  for (const state of [CandyMatchState.END, CandyMatchState.WAITING]) {
    data().matchState = state;
    gains(2);
  }
  // Both calls come from the two merges in END. The merges in WAITING add none.
  expect(shown).toHaveBeenCalledTimes(2);
});

test('saves that candies were spent, and resets the data for a new event run', async () => {
  // Clears the mark first, so that unsent play afterwards can come only from `minusCandy`.
  unsentPlay.markSent();
  // One candy more than the player has: the payment is refused and nothing is left to send.
  expect([rules.minusCandy(41), unsentPlay.exists]).toEqual([false, false]);
  expect([rules.minusCandy(40), unsentPlay.exists, data().candyNum]).toEqual([true, true, 0]);
  // A stored 0 has to come back as 0, and not as the 40 of a new run.
  expect(new CandyMatchData().deserialization(data().serialization()).candyNum).toBe(0);
  Object.assign(data(), { rewardCnt: 3, rankidList: [1, 2, 3], currentBuild: 4, receivedFreeId: [1, 2] });
  await event.at(80);
  event.begin(2);
  expect(data()).toMatchObject({ activityId: '2', candyNum: 40, rewardCnt: 0, currentBuild: 0 });
  expect([data().rankidList, data().receivedFreeId]).toEqual([[], []]);
});

test('joins the first match with three candies, and later matches with any number', () => {
  const join = vi.mocked(rules.town.joinMatch);
  data().candyNum = 0;
  // Four merges give 2 candies, one too few. The next two bring the third.
  gains(4);
  expect(join).not.toHaveBeenCalled();
  gains(2);
  expect(join).toHaveBeenCalled();
  join.mockClear();
  // With one finished match the limit of three no longer applies: a single candy is enough.
  Object.assign(data(), { candyNum: 0, rewardCnt: 1 });
  gains(2);
  expect(join).toHaveBeenCalled();
});
