/*
 * Builds the odds text from the config tables: first how many cards carry each symbol, then what a
 * full row of it gives.
 */
import type { EventOdds } from '#activity/kit/rules/EventOdds';
import { BingocycleModel, BingoRewardModel } from '#config/generated/models';
import { BingoResType } from './BingoData';

const SYMBOLS: Readonly<Record<number, string>> = {
  [BingoResType.Seven]: '数字七',
  [BingoResType.Crown]: '皇冠',
  [BingoResType.Diamond]: '钻石',
  [BingoResType.Gold]: '金币',
};

export const odds: EventOdds = (contentsOf) => {
  // Joins the card lists of all cycles. Lists [2, 3, 2] and [3] give two cards each for symbols 2
  // and 3.
  const cards = BingocycleModel.modelsArray.flatMap(({ type }) => type);
  const rows = BingoRewardModel.modelsArray;
  return {
    title: '宾果小铺',
    lines: [
      {
        name: '每张刮刮卡上的图案',
        results: rows.map(({ type }) => [SYMBOLS[type] ?? '', cards.filter((card) => card === type).length]),
      },
      ...rows.map(
        ({ type, exchangeNum, rewards }) => `集齐 ${exchangeNum} 个${SYMBOLS[type]}，得${contentsOf(rewards)}。`,
      ),
    ],
  };
};
