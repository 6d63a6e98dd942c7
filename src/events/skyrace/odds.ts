/*
 * Builds the text that tells players what a wish can contain, with one line for levels below the
 * threshold and one from it on.
 */
import type { EventOdds } from '#activity/kit/rules/EventOdds';
import { SkyTaskModel } from '#config/generated/models';
import { MIN_FULL_WISH_LEVEL, SkyTaskType, skyTaskAt, wishOf } from '#config/skyTaskAt';

export const odds: EventOdds = (contentsOf) => {
  // Without a wish task in the table, both reward texts are empty, but the other lines remain.
  const task = skyTaskAt(SkyTaskModel.modelsArray, SkyTaskType.WISH, 1);
  const wishTextAt = (level: number) => (task ? contentsOf(wishOf(task, level)) : '');
  return {
    title: '热气球大赛',
    lines: [
      '对流星许愿时，您选一颗星星，得到里面的礼物。每颗星星里的礼物不同：',
      `${MIN_FULL_WISH_LEVEL} 级以前：${wishTextAt(MIN_FULL_WISH_LEVEL - 1)}。`,
      `${MIN_FULL_WISH_LEVEL} 级起：${wishTextAt(MIN_FULL_WISH_LEVEL)}。`,
      '赛季卡片随机给出，星级相同的卡片概率相同。没有选中卡片时，它会优先换成您还没有的，购买前就能看到。',
    ],
  };
};
