import type { SnowtaskModel } from '#config/generated/models';
import { BaseTask, type TaskReward, type TaskRow } from '#tasks/orders/BaseTask';
import { TaskRewardType } from '#tasks/TaskInterface';

/** Id of the lowest item that gives points for the pass of the main board. */
export const ROSE_ID = '10234';

/** Number of orders that come one after another, as in the table. After the last of them, the next order is random. */
export const ORDERED_COUNT = 10;

interface RoseOrder extends TaskRow {
  readonly taskBonus: number;
}

/**
 * An order whose reward items give points for the pass of the main board. Its high score puts it near the start of the
 * order bar.
 */
export class RosePassTask extends BaseTask<RoseOrder> {
  constructor({ id, taskType, taskItems, taskBonus }: SnowtaskModel) {
    super({ id, taskType, taskItems, taskBonus, rewardMagicnum: 0, rewardItems: [] });
  }

  override getScore(): number {
    return 500;
  }

  protected override onCustomParseTaskRewards({ taskBonus }: RoseOrder): TaskReward[] {
    return taskBonus > 0 ? [this.parseRewardData(TaskRewardType.RosePassItem, taskBonus, ROSE_ID)] : [];
  }
}
