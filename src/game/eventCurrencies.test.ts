/*
 * Takes event controllers through several event runs and compares the player's balances along the
 * way. Each test writes a currency straight into resData, moves time on with event.at or opens a
 * run with event.begin, then reads what was cleared, kept or turned into energy. recordBought does
 * not itself add tools to the balance, so the tests put bought currency there themselves.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { clearExpired, recordBought, remainingBought } from '#activity/boughtTools';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { createReward } from '#common/rewards/bundles';
import { energyWorthOf } from '#common/rewards/eventGoods';
import { resTypeToRewardType } from '#common/rewards/rewardKinds';
import { BingoController } from '#events/bingo/BingoController';
import { ChristmasController } from '#events/dicetrip/ChristmasController';
import { GameStoneController } from '#events/gamestone/GameStoneController';
import { GoddessDayController } from '#events/goddessday/GoddessDayController';
import { GoldenPigController } from '#events/goldenpig/GoldenPigController';
import { HalloweenController } from '#events/halloween/HalloweenController';
import { JigsawController } from '#events/jigsaw/JigsawController';
import { ScratchController } from '#events/scratch/ScratchController';
import { SkyController } from '#events/skyrace/SkyController';
import { YuanXiaoController } from '#events/yuanxiao/YuanXiaoController';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import { EnRewardType, type RewardItem } from '#schema/pb';
import './generated/classes';

/*
 * Tests the currencies of events. What is left over is removed when the event run ends, but purchases that arrive late
 * are not lost.
 */

afterEach(() => vi.restoreAllMocks());

/**
 * Pairs a controller with one currency, so ChristmasController, which has two, appears twice. The
 * refund test reuses the list and adds three more pairs.
 */
const PURSES = [
  [BingoController, ResourceType.BingoCoin],
  [ChristmasController, ResourceType.IceDice],
  [ChristmasController, ResourceType.LuckyDice],
  [GameStoneController, ResourceType.Pickaxe],
  [GoldenPigController, ResourceType.GoldenPig],
  [HalloweenController, ResourceType.Hammer],
  [ScratchController, ResourceType.ScratchCoin],
  [YuanXiaoController, ResourceType.TangYuan],
] as const;

/**
 * A currency without a reward type fails the test here instead of producing a reward of no kind.
 */
const bought = (purse: ResourceType, count: number) =>
  createReward(resTypeToRewardType(purse) ?? expect.fail('nobody sells it'), '', count);
/**
 * Takes the amount from energyWorthOf, so the tests check how much currency is refunded, not the
 * exchange rate.
 */
const energy = (purse: ResourceType, count: number) =>
  createReward(EnRewardType.REWARD_TYPE_POWER, '', energyWorthOf(purse, count));

test.each(PURSES)(
  '%o removes the remaining currency when the event run ends, and keeps currency that arrives later',
  async (type, purse) => {
    const event = openEvent<InstanceType<typeof type>>(type, { startsRules: true });
    const { resData } = event.save;
    const held = () => resData.getResourceByType(purse);
    // Reads the balance right after the run begins, so the result includes whatever the new run
    // hands out for free.
    const anew = (run: number) => {
      event.begin(run);
      return held();
    };
    resData.setResourceByType(purse, 500);
    await event.at(73);
    expect(held()).toBe(0);
    // Run 2 begins from an empty purse, so this is the free amount alone.
    const first = anew(2);
    await event.at(146);
    // Set after run 2 has ended and been cleared, so the start of run 3 must add its free amount
    // to these 30 rather than clear or overwrite them.
    resData.setResourceByType(purse, 30);
    expect(anew(3)).toBe(first + 30);
  },
);

test.each([
  ...PURSES,
  [GoddessDayController, ResourceType.Shell],
  [JigsawController, ResourceType.OmnipotentPuzzle],
  [SkyController, ResourceType.MeteorPiece],
] as const)('%o refunds what was bought, once, and spends earned currency first', async (type, purse) => {
  const event = openEvent<InstanceType<typeof type>>(type, { startsRules: true });
  const { resData } = event.save;
  resData.setResourceByType(ResourceType.Power, 1000);
  resData.setResourceByType(purse, 25);
  // The 10 bought are part of the 25 held, which leaves 15 earned. Spending 5 takes them from the
  // earned part, so 20 remain and all 10 bought are refunded. Spending bought currency first would
  // refund only 5.
  recordBought([bought(purse, 10)]);
  resData.minusResource(purse, 5);
  // Passes two moments after the end, because a refund that repeats would show up at the second
  // one.
  for (const hours of [73, 74]) await event.at(hours);
  event.begin(2);
  const untold = resData.notes.untold.map(({ type, itemId, amount }) => createReward(type, itemId, amount));
  expect([untold, resData.getResourceByType(ResourceType.Power)]).toEqual([
    [energy(purse, 10)],
    1000 + energyWorthOf(purse, 10),
  ]);
});

const { Pickaxe } = ResourceType;
type Mine = OpenEvent<GameStoneController>;
/**
 * Sets rather than adds, so the balance is exactly the 72 tools of the purchase. Callers chain on
 * the result with &&, so their next step needs it to be truthy.
 */
const fill = ({ save }: Mine) => save.resData.setResourceByType(Pickaxe, 72);

// The goods are what recordBought returns, and left is the balance afterwards. Spending 50 of 72
// leaves 22, yet the purchase still counts as 72 tools. Once the run has ended, the same purchase
// becomes energy and no tools remain.
test.each<readonly [when: string, meanwhile: (event: Mine) => unknown, goods: readonly RewardItem[], left: number]>([
  ['while the event is played', fill, [bought(Pickaxe, 72)], 72],
  [
    'when some were spent',
    (event) => fill(event) && event.save.resData.minusResource(Pickaxe, 50),
    [bought(Pickaxe, 72)],
    22,
  ],
  ['after its end', (event) => fill(event) && event.at(73), [energy(Pickaxe, 72)], 0],
  ['after its end, having come since', (event) => event.at(73).then(() => fill(event)), [energy(Pickaxe, 72)], 0],
])('a purchase of tools is delivered correctly %s', async (_when, meanwhile, goods, left) => {
  const event = openEvent(GameStoneController, { startsRules: true });
  const power = () => event.save.resData.getResourceByType(ResourceType.Power);
  // Read before the meanwhile step, so energy paid at the end of the run would count as well as
  // energy paid by recordBought.
  const before = power();
  await meanwhile(event);
  const late = goods.find(({ type }) => type === EnRewardType.REWARD_TYPE_POWER)?.amount ?? 0;
  // Array elements are evaluated from left to right, so recordBought runs before both balances are
  // read.
  expect([recordBought([bought(Pickaxe, 72)]), event.rules.pickaxes, power() - before]).toEqual([goods, left, late]);
});

// The number after the title is an index into times: 0 for no time, 1 for a moment in the first
// run, 2 for one in the second. The last number is how many tools come back as energy.
test.each([
  ['without a time, whose tools ended with their event run, is refunded', 0, () => {}, 72],
  ['whose tools ended with their event run is refunded', 1, () => {}, 72],
  ['from the next event run gives tools', 2, () => {}, 0],
  ['that arrives after an empty list gives tools', 0, clearExpired, 0],
])('a purchase %s, and the next event run keeps its free tools', async (_what, run, meanwhile, late) => {
  const event = openEvent(GameStoneController, { startsRules: true });
  const times = [undefined, TickManager.timestamp];
  fill(event);
  await event.at(73);
  event.begin(2);
  times.push(TickManager.timestamp);
  // Read before any bought tools are added, so the later difference leaves out the free tools of
  // run 2.
  const free = event.rules.pickaxes;
  meanwhile();
  // Refunded tools were already cleared with run 1. In the other cases they arrive now, during run
  // 2.
  if (!late) event.save.resData.addResource(Pickaxe, 72);
  const goods = late ? [energy(Pickaxe, late)] : [bought(Pickaxe, 72)];
  expect(recordBought([bought(Pickaxe, 72)], times[run])).toEqual(goods);
  // With late at 72 both values are 0, and with late at 0 both are 72, so the balance and the
  // record of bought tools must agree.
  expect([event.rules.pickaxes - free, remainingBought(Pickaxe)]).toEqual([72 - late, 72 - late]);
});
