import { Milestones } from '#activity/kit/rules/Milestones';
import { FansWarLevelModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import type { FansWarData } from './FansWarData';

export type Title = Pick<FansWarLevelModel, 'level' | 'fansCount' | 'rewardId' | 'desc'>;

/** Level of the last title with a badge of its own. Rewards of higher levels are shown at this badge. */
export const Fans_War_Max_Level = 7;

const NO_TITLE: Title = { level: 0, fansCount: 0, rewardId: '', desc: '' };

/**
 * Returns a title after the last one of the table. Each further title needs `fansPerExtraTitle` more fans and gives the
 * reward `extraTitleReward`.
 */
const titleBeyond = (last: Title, levels = 1): Title => ({
  ...last,
  level: last.level + levels,
  fansCount: last.fansCount + levels * packNumber('fansPerExtraTitle'),
  rewardId: String(packNumber('extraTitleReward')),
});

export function titleOfLevel(level: number): Title {
  const rows = FansWarLevelModel.modelsArray;
  const last = rows.at(-1) ?? NO_TITLE;
  return rows.find((row) => row.level === level) ?? titleBeyond(last, level - last.level);
}

export const titleOf = (fans: number): Title =>
  FansWarLevelModel.modelsArray.findLast(({ fansCount }) => fansCount <= fans) ?? NO_TITLE;

export const titleRewards = (record: () => FansWarData | undefined): Milestones<Title> =>
  new Milestones<Title>({
    milestones: () => FansWarLevelModel.modelsArray,
    pointsOf: ({ fansCount }) => fansCount,
    rewardOf: ({ rewardId }) => rewardId,
    isClaimed: ({ level }) => level <= (record()?.rewardLevel ?? 0),
    markClaimed({ level }) {
      const data = record();
      if (data) data.rewardLevel = level;
    },
    createNext: (last) => titleBeyond(last),
  });
