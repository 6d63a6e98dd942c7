import { BaseTask, type TaskReward, type TaskRow } from '#tasks/orders/BaseTask';
import { TaskRewardType } from '#tasks/TaskInterface';
import type { CatOrder } from './PetPassCardController';

interface Row extends TaskRow {
  readonly bonus: number;
  readonly deduct: number;
  readonly time: number;
}

/**
 * An order of the cat with a time limit. It gives points for the cat's pass, and takes points from the hidden pool of
 * the event.
 */
export class PetLimitTask extends BaseTask<Row> {
  constructor({ id, taskType, taskItems, bonus, deduct, time }: CatOrder) {
    super({ id, taskType, taskItems, bonus, deduct, time, rewardMagicnum: 0, rewardItems: [] });
  }

  /** Time limit in seconds. */
  get limitTime(): number {
    return this.configModel.time;
  }

  override getScore(): number {
    return 500;
  }

  protected override onCustomParseTaskRewards({ bonus, deduct }: Row): TaskReward[] {
    return [
      this.parseRewardData(TaskRewardType.PetPassValue, bonus),
      this.parseRewardData(TaskRewardType.PetScoreReduce, deduct),
    ];
  }
}
