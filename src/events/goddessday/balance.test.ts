/*
 * Plays complete event runs on a seeded random source and checks that the averages stay in the
 * wanted ranges. Each visit turns energy into shells, spends the shells on spins, exchanges
 * treasures and then moves the clock. The last test plays nothing: it only compares the pass table
 * with the same energy budget.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { newItem } from '#board/items/newItem';
import { BornResult } from '#board/rules/BornResult';
import { seededRandom } from '#board/testing/RulesPlay';
import { resourceOfReward } from '#common/rewards/rewardKinds';
import { MermaidBattlepassModel } from '#config/generated/models';
import { readTables } from '#content/loadTables';
import { appraise } from '#content/worth';
import { ZERO } from '#engine/math';
import { TickManager } from '#framework/time/TickManager';
import { EnRewardType, type RewardItem } from '#schema/pb';
import { JackpotType } from './GoddessDayArg';
import { GoddessDayController } from './GoddessDayController';

/* Measures the rewards of an event run for two types of players. Run it after changing the tables of the wheel. */

const RUNS = 60;
const DAYS = 3;
const DAY = 86_400;
const BASKET = '10111';
/** Energy that a player spends per day, by the number of visits a day. Measured with bots. */
const ENERGY_PER_DAY = { 1: 85, 5: 570 } as const;

const worth = appraise(readTables());
/** Value of rewards in energy. Shells count as 0, because they only allow more spins. */
const worthOf = (rewards: readonly RewardItem[]) =>
  rewards.reduce((sum, { type, itemId, amount }) => {
    if (type === EnRewardType.REWARD_TYPE_SHELL) return sum;
    return sum + (itemId ? worth.item(itemId) * amount : worth.resource(resourceOfReward(type), amount));
  }, 0);

afterEach(() => {
  vi.restoreAllMocks();
});

function playRun(visits: 1 | 5) {
  const { rules } = openEvent(GoddessDayController, { startsRules: true });
  vi.spyOn(rules, 'isPlayable', 'get').mockReturnValue(true);
  vi.spyOn(rules, 'knowsWheel', 'get').mockReturnValue(true);
  const result = BornResult.success.setBornItem(newItem('10001'));
  result.producerId = BASKET;
  // `middle` and `large` are flags of 0 or 1, so their mean is the share of runs that got there.
  // `spins` and `back` are sums.
  const came = { spins: 0, middle: 0, large: 0, back: 0 };
  for (let visit = 0; visit < DAYS * visits; visit++) {
    // One call stands for one unit of energy: 85 calls for a single daily visit, or 570 / 5 = 114
    // calls for each of five.
    for (let energy = 0; energy < ENERGY_PER_DAY[visits] / visits; energy++) rules.earnShell(result, ZERO);
    for (let spin = rules.spin(); spin; spin = rules.spin()) {
      came.spins++;
      came.back += worthOf(spin.rewards);
      // Read after the spin, so this is the ring of the next spin.
      if (rules.ring === JackpotType.Middle) came.middle = 1;
    }
    for (let prize = rules.exchange(); prize; prize = rules.exchange()) {
      came.large = 1;
      came.back += worthOf(prize);
    }
    // Lets cooldowns run down between visits: 86,400 / 5 = 17,280 seconds with five visits a day.
    TickManager.syncTimestamp(TickManager.timestamp + DAY / visits);
  }
  return came;
}

it.each([
  [1, 'usually reaches the middle ring', { spins: 6, middle: 0.75, large: 0 }],
  [5, 'wins a large prize', { spins: 22, middle: 1, large: 0.75 }],
] as const)('with %i visits a day, %s and returns 18 to 35 % of the energy', (visits, _, least) => {
  // Seeded once for all runs. Seeding inside `playRun` would make each run repeat the same
  // numbers, and the mean would say nothing.
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(7));
  const runs = Array.from({ length: RUNS }, () => playRun(visits));
  const mean = (what: keyof (typeof runs)[0]) => runs.reduce((sum, run) => sum + run[what], 0) / RUNS;
  const came = { spins: mean('spins'), middle: mean('middle'), large: mean('large') };
  // For one visit a day the budget is 85 * 3 = 255, so the accepted range is about 46 to 89
  // energy.
  const share = mean('back') / (ENERGY_PER_DAY[visits] * DAYS);
  for (const [what, wanted] of Object.entries(least)) {
    expect(came[what as keyof typeof came], `${what}: ${JSON.stringify({ ...came, share })}`).toBeGreaterThanOrEqual(
      wanted,
    );
  }
  expect(share).toBeGreaterThan(0.18);
  expect(share).toBeLessThan(0.35);
});

it('completes the free track of the pass on the last day with five visits a day', () => {
  const last = MermaidBattlepassModel.modelsArray.filter(({ pointLoop }) => !pointLoop).at(-1)?.bpPoint ?? 0;
  // This gives 57 points a day, so the last free step must lie between 114 and 171 points.
  const points = ENERGY_PER_DAY[5] / 10;
  expect(last).toBeGreaterThan((DAYS - 1) * points);
  expect(last).toBeLessThan(DAYS * points);
});
