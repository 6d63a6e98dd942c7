import { getMergeItems, getMergeLineIds } from '#board/view/mergeline/mergeLines';
import { PackArrayModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { ReportLineIds } from '#framework/GameConst';

/**
 * Reward rate of an event, which depends on the player's progress. The row of "packArrays" lists progress ranges as
 * "from, to, rate"; outside of them the rate is 1.
 */
export function rateByProgress(row: string): number {
  const bands = PackArrayModel.getModelById(row)?.unlockprice.map(Number) ?? [];
  const progress = discoveries();
  for (let at = 0; at + 2 < bands.length; at += 3) {
    const [from = 0, to = 0, rate = 1] = bands.slice(at, at + 3);
    if (from <= progress && progress < to) return rate;
  }
  return 1;
}

/** The player's progress: the highest discovered item levels of the main item lines, added up. */
function discoveries(): number {
  const known = PlayerManager.instance?.userData.statisticData;
  const levels = ReportLineIds.map((line) =>
    getMergeItems(getMergeLineIds(line)).flatMap(({ id, lv }) => (known?.isNewMergeItemId(id) === false ? lv : [])),
  );
  return levels.reduce((sum, line) => sum + Math.max(0, ...line), 0);
}
