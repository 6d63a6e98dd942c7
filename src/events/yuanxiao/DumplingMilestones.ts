import { Milestones } from '#activity/kit/Milestones';
import { createReward } from '#common/rewards/bundles';
import { DumplingBonusModel } from '#config/generated/models';
import { EnRewardType } from '#schema/pb';
import type { YuanXiaoData } from './YuanXiaoData';

/** So many finished dumplings are worth so much energy. */
export type DumplingMilestone = Pick<DumplingBonusModel, 'id' | 'dumplingNum' | 'rewardCount' | 'littleTarget'>;

/** Of the row on the page five rungs show, and the last one slides in. */
const ROW_LENGTH = 6;
/** So far the ladder is known at least. */
const MIN_MILESTONES_AHEAD = 5;

const START: DumplingMilestone = { id: '0', dumplingNum: 0, rewardCount: 0, littleTarget: 0 };

/** The ladder that dumplings climb. It repeats its last step for ever, and an exchange goes down again by what it pays. */
export class DumplingMilestones extends Milestones<DumplingMilestone> {
  constructor(private readonly record: () => YuanXiaoData | undefined) {
    super({
      rungs: () => DumplingBonusModel.modelsArray,
      points: ({ dumplingNum }) => dumplingNum,
      reward: ({ rewardCount }) => [createReward(EnRewardType.REWARD_TYPE_POWER, '', rewardCount)],
      markPaid: ({ dumplingNum }) => {
        const data = record();
        if (data) data.dumplingMadeScore = Math.max(0, data.dumplingMadeScore - dumplingNum);
      },
      beyond: (last, before = START) => ({
        ...last,
        id: String(Number(last.id) + 1),
        dumplingNum: 2 * last.dumplingNum - before.dumplingNum,
        rewardCount: 2 * last.rewardCount - before.rewardCount,
      }),
    });
  }

  get made(): number {
    return this.record()?.dumplingMadeScore ?? 0;
  }

  /** The highest rung that is reached: what an exchange pays. */
  get top(): DumplingMilestone | undefined {
    return this.reached(this.made).at(-1);
  }

  /** What the page shows: the rung that was reached last, and those that come next. */
  get row(): readonly DumplingMilestone[] {
    const { top, made } = this;
    return top ? [top, ...this.nextRungs(made, ROW_LENGTH - 1)] : this.nextRungs(made, ROW_LENGTH);
  }

  /** A great one further up. */
  get goal(): DumplingMilestone | undefined {
    const { made } = this;
    const left = DumplingBonusModel.modelsArray.filter(({ dumplingNum }) => dumplingNum > made);
    const ahead = this.nextRungs(made, Math.max(MIN_MILESTONES_AHEAD, left.length));
    return ahead.slice(2).find(({ littleTarget }) => littleTarget) ?? ahead.at(-1);
  }
}
