/*
 * Builds the text about chances from the same rows and constants that cardRules uses to draw
 * cards, so a change there also changes what players read. The result has one table for each of
 * the two card types, between sentences about the card and the big prize.
 */
import { chancesByWeight } from '#activity/kit/rules/drawByWeight';
import type { Draw, EventOdds } from '#activity/kit/rules/EventOdds';
import {
  FIRST_PRIZE_CELL,
  initialPrizeLimit,
  NORMAL_CARDS_BEFORE_BETTER,
  REWARD_COUNTS,
  rewardsFor,
} from './cardRules';
import { BETTER_CARD_LEVEL, CELL_COUNT, ScratchGroup, ScratchType } from './ScratchDefine';

const GROUPS = [ScratchGroup.SMALL, ScratchGroup.MIDDLE, ScratchGroup.BIG] as const;

export const odds: EventOdds = (contentsOf) => {
  const draw = (name: string, type: ScratchType): Draw => ({
    name,
    results: GROUPS.flatMap((group) => {
      const rows = rewardsFor(type, group);
      const chances = chancesByWeight(rows, ({ weight }) => weight);
      const prefix = group === ScratchGroup.BIG ? '大奖：' : '';
      // The chance of one draw is multiplied by the number of draws of the group: 0.25 among the 8
      // small rewards gives 2.
      return rows.map(
        ({ propId }, i) => [`${prefix}${contentsOf(propId)}`, (chances[i] ?? 0) * REWARD_COUNTS[group]] as const,
      );
    }),
  });
  return {
    title: '刮刮乐园',
    lines: [
      `每张卡有 ${CELL_COUNT} 格，其中一格是大奖。刮完整张卡，每格的平均概率如下。`,
      draw('普通卡', ScratchType.NORMAL),
      draw(`金卡（${BETTER_CARD_LEVEL} 级起，每 ${NORMAL_CARDS_BEFORE_BETTER} 张普通卡后出现一张）`, ScratchType.CARD),
      `一格一格刮时，每次活动的第一个大奖最迟在第 ${FIRST_PRIZE_CELL} 格出现。以后的大奖要先刮开一些格子才会出现，平均在第 ${initialPrizeLimit()} 格左右。一次全部刮开，一定得到大奖。`,
    ],
  };
};
