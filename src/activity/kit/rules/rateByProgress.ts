import { getMergeItems, getMergeLineIds } from '#board/view/mergeline/mergeLines';
import { PackArrayModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { ReportLineIds } from '#framework/constants/GameConst';

/**
 * Returns a factor that depends on the player's progress. `row` is the ID of a row in "packArrays". This row lists
 * ranges of progress as "from, to, factor". Outside of these ranges, the factor is 1.
 */
export function rateByProgress(row: string): number {
  const bands = PackArrayModel.getModelById(row)?.unlockprice.map(Number) ?? [];
  const progress = sumDiscoveredLevels();
  for (let at = 0; at + 2 < bands.length; at += 3) {
    const [from = 0, to = 0, rate = 1] = bands.slice(at, at + 3);
    if (from <= progress && progress < to) return rate;
  }
  return 1;
}

/**
 * Returns the player's progress. It is a sum: for each item line in `ReportLineIds`, the highest item level that the
 * player has discovered.
 */
function sumDiscoveredLevels(): number {
  const statistic = PlayerManager.instance?.userData.statisticData;
  const levels = ReportLineIds.map((line) =>
    getMergeItems(getMergeLineIds(line)).flatMap(({ id, lv }) => (statistic?.isNewMergeItemId(id) === false ? lv : [])),
  );
  return levels.reduce((sum, line) => sum + Math.max(0, ...line), 0);
}
