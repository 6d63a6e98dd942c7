import type { ChefLimitedTaskModel, ShoptaskModel } from '#config/generated/models';
import { BaseTask, type TaskReward, type TaskRow } from '#tasks/orders/BaseTask';
import { TaskRewardType } from '#tasks/TaskInterface';

export type LoopOrderRow = ShoptaskModel | ChefLimitedTaskModel;

/** An order of a timed round. While it is in the order bar, the producers of one item line have no cooldown. */
export class LoopOrder extends BaseTask<TaskRow> {
  /** ID of the order that must be completed before this one in the same round, or '' or '0' if there is none. */
  readonly unlockId: string;
  /** True if the order can appear several times in a round. */
  readonly isLoop: boolean;
  /** Item line whose producers have no cooldown during this order. */
  readonly produceLineId: string;

  constructor(
    private readonly row: LoopOrderRow,
    /** Type of the points that the order gives for the event's pass. */
    private readonly pointsType: TaskRewardType,
  ) {
    const { id, taskType, taskItems, rewardMagicnum } = row;
    super({ id, taskType, taskItems, rewardMagicnum, rewardItems: [] });
    this.unlockId = row.infortask;
    this.isLoop = row.cycle === 1;
    this.produceLineId = row.Sources;
  }

  /** True if a round can start with this order. */
  isGroupFirstTask(): boolean {
    return this.unlockId === '' || this.unlockId === '0';
  }

  override getDefaultScore(): number {
    return 500;
  }

  protected override onCustomParseTaskRewards({ rewardMagicnum: stars }: TaskRow): TaskReward[] {
    return [
      this.parseRewardData(this.pointsType, this.row.score),
      ...(stars ? [this.parseRewardData(TaskRewardType.RewardStar, stars)] : []),
    ];
  }
}
