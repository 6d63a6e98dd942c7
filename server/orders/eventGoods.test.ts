/*
 * Checks `usableRewards` at the last second of an event and at the first one after it, with a fake
 * world that has a single event run and a fixed clock.
 */
import { expect, test } from 'vitest';
import { createReward } from '#common/rewards/bundles';
import { EnActivityType, EnRewardType as Kind } from '#schema/pb';
import type { LiveEvent, World } from '../World';
import { usableRewards } from './eventGoods';

test.each([
  ['pickaxes', Kind.REWARD_TYPE_PICKAXE, EnActivityType.ACTIVITY_TYPE_GAME_STONE, 30],
  ['pieces that fit everywhere', Kind.REWARD_TYPE_OMNIPOTENT_PUZZLE, EnActivityType.ACTIVITY_TYPE_JIGSAW, 150],
  ['raffle tickets', Kind.REWARD_TYPE_LOVER_REWARD_TICKET, EnActivityType.ACTIVITY_TYPE_RAFFLE, 24],
])('keeps %s during their event and replaces them by energy afterwards', (_what, kind, type, energy) => {
  const run: Partial<LiveEvent> = { type, startTime: 10, endTime: 20, endShowTime: 30 };
  const at = (now: number) => ({ events: [run], clock: { now: () => now } }) as unknown as World;
  // Three of the event goods, so 30 energy means 10 for each pickaxe. The diamonds belong to no
  // event and must stay.
  const goods = [createReward(kind, '', 3), createReward(Kind.REWARD_TYPE_DIAMOND, '', 5)];
  // If nothing is replaced, the same array comes back, not a copy.
  expect(usableRewards(goods, at(19))).toBe(goods);
  // The end time itself no longer counts, although the event stays visible until 30.
  expect(usableRewards(goods, at(20))).toEqual([createReward(Kind.REWARD_TYPE_POWER, '', energy), goods[1]]);
});
