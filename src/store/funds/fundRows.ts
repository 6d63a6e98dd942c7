import { GrowFundModel, LevelModel, LifelongFundModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';

/**
 * One row of a fund, with the rewards for one player level. The first row is marked as claimed when the player buys the
 * fund.
 */
export interface FundRow {
  readonly id: string;
  readonly level: number;
  /** Id of a reward bundle in the table "propss". */
  readonly gift: string;
  /** True if the rows after this one are hidden until the player reaches the level of this row. */
  readonly isMilestone: boolean;
  readonly rebate: number;
}

export const growthRows = (): readonly FundRow[] =>
  GrowFundModel.modelsArray.map(({ id, growLevel, growGift }) => {
    return { id, level: growLevel, gift: growGift, isMilestone: false, rebate: 0 };
  });

export const lifelongRows = (): readonly FundRow[] =>
  LifelongFundModel.modelsArray.map(({ id, lifelongLevel, lifelongGift, MilestoneGift, rebateAmount }) => {
    return { id, level: lifelongLevel, gift: lifelongGift, isMilestone: MilestoneGift === 1, rebate: rebateAmount };
  });

/**
 * Returns the experience that a player needs to get from level `from` to level `to`. A level that is missing in the
 * table needs as much as the last level of the table.
 */
function experienceBetween(from: number, to: number): number {
  const levels = LevelModel.modelsArray;
  let sum = 0;
  for (let level = from; level < to; level++) sum += (levels[level - 1] ?? levels.at(-1))?.needxp ?? 0;
  return sum;
}

/** How far the player is between the levels of `previous` and `row`, from 0 to 1. */
export function progressTo(row: FundRow, previous: FundRow, level: number): number {
  const needed = experienceBetween(previous.level, row.level);
  if (needed <= 0) return 1;
  const held = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Exp) ?? 0;
  return Math.min((held + experienceBetween(previous.level, level)) / needed, 1);
}
