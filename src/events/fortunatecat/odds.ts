/*
 * Builds the odds table of the event: one entry for each cat level, in reverse order, with the
 * chance of each gift taken from its weight.
 */
import { chancesByWeight } from '#activity/kit/rules/drawByWeight';
import type { EventOdds } from '#activity/kit/rules/EventOdds';
import { LuckyCatModel } from '#config/generated/models';
import { CAT_LEVELS, giftsOf } from './catGifts';

export const odds: EventOdds = (contentsOf) => ({
  title: '招财猫来了',
  lines: CAT_LEVELS.map((level) => {
    const gifts = giftsOf(level);
    const chances = chancesByWeight(gifts, ({ weight }) => weight);
    // Levels count from 1, rows from 0. A missing row or a first number of 0 gives the name for
    // other orders.
    const [least] = LuckyCatModel.modelsArray[level - 1]?.taskStarNum ?? [];
    return {
      name: least ? `送 ${least} 颗以上星星的订单` : '其他订单',
      results: gifts.map(({ bundle }, i) => [contentsOf(bundle), chances[i] ?? 0] as const),
    };
  }).reverse(),
});
