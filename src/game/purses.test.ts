/*
 * Follows the balance of an event's own currency through three runs. It is filled during the first
 * and must be empty after its end, and what arrives after the second must be added to the start of
 * the third.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { BingoController } from '#events/bingo/BingoController';
import { ChristmasController } from '#events/dicetrip/ChristmasController';
import { GameStoneController } from '#events/gamestone/GameStoneController';
import { GoldenPigController } from '#events/goldenpig/GoldenPigController';
import { HalloweenController } from '#events/halloween/HalloweenController';
import { ScratchController } from '#events/scratch/ScratchController';
import { YuanXiaoController } from '#events/yuanxiao/YuanXiaoController';
import { ResourceType } from '#framework/ResourceDefine';
import './generated/classes';

/* What an event sells for itself: left over it goes with the run, and what was paid for and comes late is not lost. */

afterEach(() => vi.restoreAllMocks());

test.each([
  [BingoController, ResourceType.BingoCoin],
  [ChristmasController, ResourceType.IceDice],
  [ChristmasController, ResourceType.LuckyDice],
  [GameStoneController, ResourceType.Pickaxe],
  [GoldenPigController, ResourceType.GoldenPig],
  [HalloweenController, ResourceType.Hammer],
  [ScratchController, ResourceType.ScratchCoin],
  [YuanXiaoController, ResourceType.TangYuan],
] as const)('%o', async (type, purse) => {
  const event = openEvent<InstanceType<typeof type>>(type, { started: true });
  const { resData } = event.save;
  const held = () => resData.getResourceByType(purse);
  // Starts the run with this number and returns the balance right away, which includes what the
  // run itself gives.
  const anew = (run: number) => {
    event.begin(run);
    return held();
  };
  resData.setResourceByType(purse, 500);
  await event.at(73);
  expect(held()).toBe(0);
  // The balance was 0 before, so this is the plain starting amount. If it were 5, the third run
  // would have to start with 5 + 30 = 35.
  const first = anew(2);
  await event.at(146);
  resData.setResourceByType(purse, 30);
  expect(anew(3)).toBe(first + 30);
});
