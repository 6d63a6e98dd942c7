/*
 * Builds the texts and the table of odds from the configured numbers and the lists of winning
 * draws, so a change of the config also changes what is shown.
 */
import type { EventOdds } from '#activity/kit/rules/EventOdds';
import { packNumber } from '#config/packNumber';
import { MULTIPLE, winningDrawLists } from './winningDraws';

export const odds: EventOdds = () => ({
  title: '金猪存钱罐',
  lines: [
    `每次抽取花 ${packNumber('beansPerDraw')} 颗金豆，翻开九格中的一格。翻到锤子，就能敲开金猪。锤子出现得越晚，奖励的倍数越高，最多翻 ${MULTIPLE.length} 次。`,
    `奖励是 ${packNumber('pigEnergy')} 体力和 ${packNumber('pigStars')} 星星，乘以倍数。`,
    { name: '第一次参加，或上次活动没有敲开过金猪，最先的几只金猪', results: multiplesOf(false) },
    { name: '其他金猪', results: multiplesOf(true) },
  ],
});

/**
 * Counts pigs, not lists, so each pig in the lists has the same weight. Winning draws 1, 4 and 12
 * add one each to the multipliers 1, 5 and 20.
 */
function multiplesOf(hasBrokenPig: boolean): readonly (readonly [string, number])[] {
  const draws = winningDrawLists(hasBrokenPig).flat();
  return MULTIPLE.map((multiple, i) => {
    // If all cards are found, the last draw always finds the hammer.
    const count = draws.filter((draw) => Math.min(draw, MULTIPLE.length) === i + 1).length;
    return [`${multiple} 倍`, count] as const;
  });
}
