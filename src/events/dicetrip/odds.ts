/*
 * Builds the table of chances that players can read, along with a short text on how the dice work.
 * For each bubble, rewardsOf supplies the weighted list and chancesByWeight the chances, and both
 * are joined by index.
 */
import { chancesByWeight } from '#activity/kit/rules/drawByWeight';
import type { Draw, EventOdds } from '#activity/kit/rules/EventOdds';
import { isBubble, MonopolyEventType, rewardsOf, SECOND_LIST_LEVEL, Thing } from './things';

export const odds: EventOdds = (contentsOf) => {
  const createDraw = (thing: Thing, level: number): Draw => {
    const rewards = rewardsOf(thing, level);
    const chances = chancesByWeight(rewards, ({ weight }) => weight);
    const name = thing.eventType === MonopolyEventType.LIMITED_TIME_REWARD ? '会移动的玻璃球' : '固定的玻璃球';
    const levels = level < SECOND_LIST_LEVEL ? `${SECOND_LIST_LEVEL} 级以前` : `${SECOND_LIST_LEVEL} 级起`;
    return {
      name: `${name}（${levels}）`,
      results: rewards.map(({ bundle }, i) => [contentsOf(bundle), chances[i] ?? 0]),
    };
  };
  // Each bubble gets two tables, as its rewards depend on the level; the level just below
  // SECOND_LIST_LEVEL represents the lower ones.
  const bubbles = Thing.modelsArray.filter(isBubble);
  return {
    title: '骰子旅行',
    lines: [
      '掷骰子时，1 到 6 点的概率相同，各为六分之一。金骰子的点数由您选择。停在玻璃球旁，得到一份礼物。',
      ...bubbles.flatMap((thing) => [createDraw(thing, SECOND_LIST_LEVEL - 1), createDraw(thing, SECOND_LIST_LEVEL)]),
    ],
  };
};
