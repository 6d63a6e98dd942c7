import { Milestones } from '#activity/kit/rules/Milestones';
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
      milestones: () => DumplingBonusModel.modelsArray,
      pointsOf: ({ dumplingNum }) => dumplingNum,
      rewardOf: ({ rewardCount }) => [createReward(EnRewardType.REWARD_TYPE_POWER, '', rewardCount)],
      markClaimed: ({ dumplingNum }) => {
        const data = record();
        if (data) data.dumplingMadeScore = Math.max(0, data.dumplingMadeScore - dumplingNum);
      },
      createNext: (last, previous = START) => ({
        ...last,
        id: String(Number(last.id) + 1),
        dumplingNum: 2 * last.dumplingNum - previous.dumplingNum,
        rewardCount: 2 * last.rewardCount - previous.rewardCount,
      }),
    });
  }

  get madeCount(): number {
    return this.record()?.dumplingMadeScore ?? 0;
  }

  /** Highest reached milestone, or undefined if there is none. */
  get lastReached(): DumplingMilestone | undefined {
    return this.reached(this.madeCount).at(-1);
  }

  /** Milestones for the row on the page: the highest reached one, followed by the next ones. */
  get row(): readonly DumplingMilestone[] {
    const { lastReached, madeCount } = this;
    return lastReached
      ? [lastReached, ...this.nextMilestones(madeCount, ROW_LENGTH - 1)]
      : this.nextMilestones(madeCount, ROW_LENGTH);
  }

  /** A later milestone that is shown as the goal. */
  get goal(): DumplingMilestone | undefined {
    const { madeCount } = this;
    const left = DumplingBonusModel.modelsArray.filter(({ dumplingNum }) => dumplingNum > madeCount);
    const ahead = this.nextMilestones(madeCount, Math.max(MIN_MILESTONES_AHEAD, left.length));
    return ahead.slice(2).find(({ littleTarget }) => littleTarget) ?? ahead.at(-1);
  }
}
