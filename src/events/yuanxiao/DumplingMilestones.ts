import { Milestones } from '#activity/kit/Milestones';
import { createReward } from '#common/rewards/bundles';
import { DumplingBonusModel } from '#config/generated/models';
import { EnRewardType } from '#schema/pb';
import type { YuanXiaoData } from './YuanXiaoData';

/** A milestone: the energy that the player gets for a number of finished dumplings. */
export type DumplingMilestone = Pick<DumplingBonusModel, 'id' | 'dumplingNum' | 'rewardCount' | 'littleTarget'>;

/** Number of milestones in the row. The sixth one is visible only while the row moves. */
const ROW_LENGTH = 6;
/** The goal is chosen from at least this many next milestones, but never from the first two of them. */
const MIN_MILESTONES_AHEAD = 5;

const START: DumplingMilestone = { id: '0', dumplingNum: 0, rewardCount: 0, littleTarget: 0 };

/**
 * The milestones for finished dumplings. After the end of the table, they continue without end, in equal steps.
 * Claiming a milestone uses up its dumplings.
 */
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

  /** Highest reached milestone, or undefined if there is none. */
  get top(): DumplingMilestone | undefined {
    return this.reached(this.made).at(-1);
  }

  /** Milestones for the row on the page: the highest reached one, followed by the next ones. */
  get row(): readonly DumplingMilestone[] {
    const { top, made } = this;
    return top ? [top, ...this.nextRungs(made, ROW_LENGTH - 1)] : this.nextRungs(made, ROW_LENGTH);
  }

  /** A later milestone that is shown as the goal. */
  get goal(): DumplingMilestone | undefined {
    const { made } = this;
    const left = DumplingBonusModel.modelsArray.filter(({ dumplingNum }) => dumplingNum > made);
    const ahead = this.nextRungs(made, Math.max(MIN_MILESTONES_AHEAD, left.length));
    return ahead.slice(2).find(({ littleTarget }) => littleTarget) ?? ahead.at(-1);
  }
}
