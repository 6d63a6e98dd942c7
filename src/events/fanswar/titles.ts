import { Milestones } from '#activity/kit/Milestones';
import { FansWarLevelModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import type { FansWarData } from './FansWarData';

export type Title = Pick<FansWarLevelModel, 'level' | 'fansCount' | 'rewardId' | 'desc'>;

/** The last title with a badge of its own; everything beyond is paid there. */
export const Fans_War_Max_Level = 7;

const NO_TITLE: Title = { level: 0, fansCount: 0, rewardId: '', desc: '' };

/** The last title goes on for ever, with the same reward every so many fans. */
const titleBeyond = (last: Title, levels = 1): Title => ({
  ...last,
  level: last.level + levels,
  fansCount: last.fansCount + levels * packNumber('fansBeyond'),
  rewardId: String(packNumber('fansBeyondReward')),
});

export function titleOfLevel(level: number): Title {
  const rows = FansWarLevelModel.modelsArray;
  const last = rows.at(-1) ?? NO_TITLE;
  return rows.find((row) => row.level === level) ?? titleBeyond(last, level - last.level);
}

/** The title that somebody with so many fans has. */
export const titleOf = (fans: number): Title =>
  FansWarLevelModel.modelsArray.findLast(({ fansCount }) => fansCount <= fans) ?? NO_TITLE;

/** The titles that pay when the player's fans reach them. */
export const titleRewards = (record: () => FansWarData | undefined): Milestones<Title> =>
  new Milestones<Title>({
    rungs: () => FansWarLevelModel.modelsArray,
    points: ({ fansCount }) => fansCount,
    reward: ({ rewardId }) => rewardId,
    isPaid: ({ level }) => level <= (record()?.rewardLevel ?? 0),
    markPaid({ level }) {
      const data = record();
      if (data) data.rewardLevel = level;
    },
    beyond: (last) => titleBeyond(last),
  });
