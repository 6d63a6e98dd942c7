/*
 * Builds the text of the odds from the same configuration tables, so changed weights or limits
 * show up without an edit here.
 */
import { chancesByWeight } from '#activity/kit/rules/drawByWeight';
import type { EventOdds } from '#activity/kit/rules/EventOdds';
import { PuzzleRuleModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';

/**
 * The position of a weight is its point, and 0 is the universal piece. With a limit of 10, the
 * last line speaks of 9 boxes.
 */
export const odds: EventOdds = () => ({
  title: '拼图时光',
  lines: [
    ...PuzzleRuleModel.modelsArray.map(({ puzzleProbability }) => ({
      name: '拼图盒',
      results: chancesByWeight(puzzleProbability, Number).map(
        (chance, point) => [point ? `${point} 号拼图` : '万能拼图', chance] as const,
      ),
    })),
    `连续 ${packNumber('jigsawAnyPieceFrom') - 1} 个拼图盒没有开出万能拼图，下一个一定是万能拼图。`,
  ],
});
