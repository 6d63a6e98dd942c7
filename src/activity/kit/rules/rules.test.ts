/*
 * Checks the event rules on plain records and small tables, mostly with results worked out by
 * hand. Rules that save their state get a function that returns a local record, so a test can
 * compare this record after the calls. Where chance matters, `luck` fixes the results of
 * `Math.random` before the draw. Many expectations call the rules inside an array literal, whose
 * elements run from left to right, so their order is part of the test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { RewardHistory } from '#activity/kit/pages/RewardHistory';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Stage } from '#hosts/headless/Stage';
import { make } from '#schema/codec';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import { Deck } from './Deck';
import { drawByWeight } from './drawByWeight';
import { EnergyCounter, randomAround } from './EnergyCounter';
import { Milestones } from './Milestones';
import { ScorePool } from './ScorePool';

/**
 * Queues results for the next calls of `Math.random`, one for each call. Queue them in the order
 * in which the tested code draws.
 */
const luck = (...draws: readonly number[]) => {
  const random = vi.spyOn(Math, 'random');
  for (const draw of draws) random.mockReturnValueOnce(draw);
};

// Removes the spy on `Math.random`, so that fixed results don't reach the next test.
afterEach(() => {
  vi.restoreAllMocks();
});

describe('ScorePool', () => {
  // With a price of 3, one energy gives 0.33 points, so three separate fills give 0.99 and not 1.
  // With whole points, 7 energy gives 2 points and leaves 1 energy, which makes the third point
  // together with the next 2.
  it.each([
    ['adds points with two decimals', 4, undefined, [1, 1, 2], 51],
    ['rounds down to two decimals', 3, undefined, [1, 1, 1], 50.99],
    ['adds only whole points', 3, true, [1, 1], 50],
    ['keeps the remaining energy for the next point', 3, true, [7, 2], 53],
  ] as const)('%s', (_, energyPerPoint, onlyWholePoints, spent, points) => {
    const record = { activityId: '1', scorePool: 50 };
    const pool = new ScorePool(() => record, 'scorePool', {
      energyPerPoint: () => energyPerPoint,
      ...(onlyWholePoints && { onlyWholePoints }),
    });
    for (const energy of spent) pool.fill(energy);
    expect(record.scorePool).toBe(points);
  });

  it('can be negative, which lowers the chance, and does not change while it is closed', () => {
    const record = { scorePool: 4 };
    let isOpen = true;
    const pool = new ScorePool(() => record, 'scorePool', { energyPerPoint: () => 3, isOpen: () => isOpen });
    // 4 - 6 = -2 points, and 20 - 2 / 50 = 19.96 percent.
    pool.spend(6);
    expect([pool.points, pool.chance(20, 50)]).toEqual([-2, 19.96]);
    isOpen = false;
    // Would add 10 points if the pool were open.
    pool.fill(30);
    pool.spend(1);
    expect(pool.points).toBe(-2);
  });
});

describe('EnergyPurse', () => {
  it.each([
    ['keeps the remaining energy', undefined, [2, 2, 2, 2, 2], [false, false, false, true, false], 3],
    ['discards the remaining energy', true, [2, 2, 2, 2, 2], [false, false, false, true, false], 2],
  ] as const)('with a random price, %s', (_, discardsRest, spent, earned, rest) => {
    const record = { name: '', score: 0, target: 0 };
    const purse = new EnergyCounter(() => record, {
      score: 'score',
      target: 'target',
      price: () => randomAround(10, 3),
      ...(discardsRest && { discardsRest }),
    });
    // `randomAround(10, 3)` turns 0 into 7 and 1 into 13. The saved target is 0, so the first
    // `addEnergy` draws 7. The fourth call reaches 8, which earns the reward, leaves 1 or nothing,
    // and draws 13 for the next one. The fifth call adds 2 more.
    luck(0, 1);
    expect(spent.map((energy) => purse.addEnergy(energy))).toEqual(earned);
    expect(record).toEqual({ name: '', score: rest, target: 13 });
  });

  it('gives at most one reward for each call, with `gift` below the price, and none without energy', () => {
    const record = { pickaxeScore: 11 };
    const purse = new EnergyCounter(() => record, { score: 'pickaxeScore', price: () => 12 });
    // No energy gives no reward, even a guaranteed one. Then 11 + 30 = 41 would pay for three
    // rewards, but the call gives one and keeps 29. The next call needs only 1 more energy to give
    // another, and leaves 18.
    expect([purse.addEnergy(0, true), purse.addEnergy(30), purse.addEnergy(1)]).toEqual([false, true, true]);
    // The first element is read before the two calls change the score. 18 + 1 - 12 leaves 7. The
    // guaranteed reward then comes at 8, below the price of 12, and the score stops at 0 instead
    // of falling to -4.
    expect([record.pickaxeScore, purse.addEnergy(1), purse.addEnergy(1, true), record.pickaxeScore]).toEqual([
      18,
      true,
      true,
      0,
    ]);
  });
});

it('drawByWeight draws rows by their weights, and returns undefined without rows', () => {
  const rows = [
    { id: 'a', rate: 0 },
    { id: 'b', rate: 30 },
    { id: 'c', rate: 70 },
  ];
  const draw = () => drawByWeight(rows, ({ rate }) => rate)?.id;
  // The weights add up to 100, so results below 0.3 fall to 'b' and those above it to 'c'. The row
  // with weight 0 is not drawn.
  luck(0.1, 0.29, 0.31, 0.999);
  expect([draw(), draw(), draw(), draw()]).toEqual(['b', 'b', 'c', 'c']);
  expect(drawByWeight([], () => 1)).toBeUndefined();
});

describe('Deck', () => {
  it('uses the cards of a table row one by one, and draws a new row if the current one was removed', () => {
    const table: Record<string, readonly number[]> = { short: [1, 2], long: [3, 4, 5] };
    const record = { id: 'run', curCycleId: '', curCycleNum: 0 };
    const drawn = ['short', 'long', 'short'];
    const deck = new Deck(() => record, {
      listField: 'curCycleId',
      indexField: 'curCycleNum',
      drawList: () => drawn.shift(),
      resultsOf: (id) => table[id],
    });
    // There is no current card at first, so the first `drawNext` draws 'short' and returns its
    // first card instead of skipping it. After card 2 the index would leave the row, so 'long' is
    // drawn and starts with 3.
    expect([deck.currentResult, deck.drawNext(), deck.drawNext(), deck.drawNext(), deck.drawNext()]).toEqual([
      undefined,
      1,
      2,
      3,
      4,
    ]);
    // The save still names 'long', but its cards can't be found any more. `drawNext` then draws a
    // new row and resets the index to 0.
    delete table.long;
    expect([deck.drawNext(), record]).toEqual([1, { id: 'run', curCycleId: 'short', curCycleNum: 0 }]);
  });

  it('uses the cards of a saved list, and keeps the current card until `drawNext`', () => {
    const record = { lotteryArr: [3, 5], lotteryArrIndex: 1 };
    const deck = new Deck(() => record, {
      listField: 'lotteryArr',
      indexField: 'lotteryArrIndex',
      drawList: () => [7],
      resultsOf: (list) => list,
    });
    // The saved index 1 points to the last card. Both calls of `drawNext` therefore draw a new
    // list, the second one because [7] has a single card.
    expect([deck.currentResult, deck.currentResult, deck.drawNext(), deck.drawNext()]).toEqual([5, 5, 7, 7]);
  });
});

describe('Milestones', () => {
  interface Step {
    readonly id: number;
    readonly score: number;
    readonly energy: number;
  }
  const rows: readonly Step[] = [
    { id: 1, score: 5, energy: 10 },
    { id: 2, score: 12, energy: 25 },
    { id: 3, score: 20, energy: 45 },
  ];
  let taken: number[];
  // Both ladders share these rules and the list `taken`, which is why it is emptied before each
  // test.
  const ladder = {
    milestones: () => rows,
    pointsOf: ({ score }: Step) => score,
    rewardOf: ({ energy }: Step) => [make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_POWER, amount: energy })],
    isClaimed: ({ id }: Step) => taken.includes(id),
    markClaimed: ({ id }: Step) => taken.push(id),
  };
  const endless = new Milestones<Step>({
    ...ladder,
    // Repeats the last step between rungs: 12 and 20 points are followed by 28, then 36. With a
    // single rung, `before` equals `last`, so the score would not rise and the ladder would end
    // there.
    createNext: (last, before = last) => ({
      id: last.id + 1,
      score: 2 * last.score - before.score,
      energy: 2 * last.energy - before.energy,
    }),
  });
  const ids = (steps: readonly Step[]) => steps.map(({ id }) => id);

  beforeEach(() => {
    taken = [];
  });

  it('grants each due reward once, also if several rungs were reached together', () => {
    const save = new Stage().entry.addManager(PlayerManager).userData.resData;
    const before = save.getResourceByType(ResourceType.Power);
    const path = new Milestones(ladder);
    taken.push(1);
    expect(ids(path.due(20))).toEqual([2, 3]);
    expect(path.claimRewards(path.due(20), GetType.GameStone)).toMatchObject([{ amount: 25 }, { amount: 45 }]);
    expect([path.due(99), path.claimRewards(path.due(99), GetType.GameStone)]).toEqual([[], []]);
    expect(save.getResourceByType(ResourceType.Power)).toBe(before + 70);
  });

  // Columns: points, reached rungs, next rungs of the ladder with an end, and the next five of the
  // endless one. At 36 points, rung 5 of the endless ladder counts as reached, so its list starts
  // with 6.
  it.each([
    [0, [], [1, 2, 3], [1, 2, 3, 4, 5]],
    [13, [1, 2], [3], [3, 4, 5, 6, 7]],
    [36, [1, 2, 3], [], [6, 7, 8, 9, 10]],
  ])('finds the reached and the next rungs at %i points, with and without an end', (points, reached, rest, more) => {
    const path = new Milestones(ladder);
    expect([
      ids(path.reached(points)),
      ids(path.nextMilestones(points, 5)),
      ids(endless.nextMilestones(points, 5)),
    ]).toEqual([reached, rest, more]);
  });

  it('continues an endless ladder, and measures the progress to each rung', () => {
    // Rung 4 needs 28 points, so rung 5 with 36 is the first above 30. Its progress is measured
    // from 28: 2 of 8 points.
    const [next] = endless.nextMilestones(30);
    expect(next).toEqual({ id: 5, score: 36, energy: 85 });
    expect(next && endless.progressTo(next, 30)).toEqual({ done: 2, total: 8, share: 0.25 });
    expect(ids(endless.reached(36))).toEqual([1, 2, 3, 4, 5]);
    // This `createNext` returns the same rung again. The ladder must stop growing here, or the
    // search for a rung above 30 points would never end.
    const flat = new Milestones<Step>({ ...ladder, createNext: (last) => last });
    expect(flat.nextMilestones(30)).toEqual([]);
  });
});

it('PrizeBook keeps the latest rewards, newest first, and returns them in pages', () => {
  const record = { rewardList: [3, 2, 1] };
  const book = new RewardHistory<number>({
    entries: () => record.rewardList,
    write: (rewardList) => Object.assign(record, { rewardList }),
    most: 7,
  });
  // Several rewards added together keep their order, so the list becomes 5, 4, 3, 2, 1. The next
  // three make eight entries, and the oldest one, 1, is dropped.
  book.add(5, 4);
  for (const prize of [6, 7, 8]) book.add(prize);
  expect(record.rewardList).toEqual([8, 7, 6, 5, 4, 3, 2]);
  expect([book.page(0, 5), book.page(1, 5), book.page(2, 5)]).toEqual([[8, 7, 6, 5, 4], [3, 2], []]);
});
