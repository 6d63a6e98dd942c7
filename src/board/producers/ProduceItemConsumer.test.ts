/*
 * Checks how many refills a producer gets when the tick that ends its cooldown comes late. One
 * second late is within `MIN_SLEEP_SECONDS`, so one round is added; 28800 seconds are beyond it,
 * so `speedUp` adds the rest.
 */
import { expect, test } from 'vitest';
import { TickManager } from '#framework/time/TickManager';
import { ProduceItemState } from '../items/ItemDefine';
import { newItem } from '../items/newItem';
import { ProduceItem } from '../items/ProduceItem';
import { RulesPlay } from '../testing/RulesPlay';

const BASKET = '10111';
const NOON = 1_800_000_000;

test.each([
  ['once if the tick is a second late', 1, 1],
  ['completely after a night', 8 * 3600, Number.POSITIVE_INFINITY],
])('refills a producer %s', (_when, late, rounds) => {
  new RulesPlay();
  const clock = new TickManager();
  clock.onInit();
  TickManager.syncTimestamp(NOON);
  const basket = newItem(BASKET);
  if (!(basket instanceof ProduceItem)) throw new Error('The basket produces nothing.');
  // `recover` does nothing while the stock is full.
  basket.produceCount = 0;
  basket.operator.recover();
  TickManager.syncTimestamp(NOON + basket.currentCdTime + late - 2);
  clock.onUpdate(2);
  const round = basket.itemConfig?.outPut ?? 0;
  // With infinite `rounds`, the minimum is `maxStoreCount`.
  expect(basket.produceCount).toBe(Math.min(round * rounds, basket.maxStoreCount));
  expect(basket.produceState === ProduceItemState.Cool).toBe(!basket.isStoreReachMax);
});
