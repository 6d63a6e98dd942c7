/*
 * Builds the odds text of the event from the zodiac config, pairing each sign's name with its
 * factor.
 */
import type { EventOdds } from '#activity/kit/rules/EventOdds';
import { ZodiacModel } from '#config/generated/models';

export const odds: EventOdds = () => ({
  title: '生肖祈愿',
  lines: [
    {
      name: '用爆竹请到的生肖',
      results: ZodiacModel.modelsArray.map(({ name, factor }) => [name, factor]),
    },
    '礼包里的生肖由您选择。没有选择时随机给出，每个生肖的概率相同。',
  ],
});
