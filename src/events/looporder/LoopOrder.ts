import type { ChefLimitedTaskModel, ShoptaskModel } from '#config/generated/models';
import { BaseTask, type TaskReward, type TaskRow } from '#tasks/orders/BaseTask';
import { TaskRewardType } from '#tasks/TaskInterface';

export type LoopOrderRow = ShoptaskModel | ChefLimitedTaskModel;

/** One order of a timed run. While it stands on the bar, the producers of its line need no rest. */
export class LoopOrder extends BaseTask<TaskRow> {
  /** The order that must be done before it in the same run. */
  readonly unlockId: string;
  /** It may come again at once. */
  readonly isLoop: boolean;
  /** Producers of this line give without a pause. */
  readonly produceLineId: string;

  constructor(
    private readonly row: LoopOrderRow,
    /** What the event's pass gets of it. */
    private readonly points: TaskRewardType,
  ) {
    const { id, taskType, taskItems, rewardMagicnum } = row;
    super({ id, taskType, taskItems, rewardMagicnum, rewardItems: [] });
    this.unlockId = row.infortask;
    this.isLoop = row.cycle === 1;
    this.produceLineId = row.Sources;
  }

  /** A run begins with one of these. */
  isGroupFirstTask(): boolean {
    return this.unlockId === '' || this.unlockId === '0';
  }

  override getDefaultScore(): number {
    return 500;
  }

  protected override onCustomParseTaskRewards({ rewardMagicnum: stars }: TaskRow): TaskReward[] {
    return [
      this.parseRewardData(this.points, this.row.score),
      ...(stars ? [this.parseRewardData(TaskRewardType.RewardStar, stars)] : []),
    ];
  }
}
