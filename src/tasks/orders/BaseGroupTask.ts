import { BaseTask, type TaskRow } from './BaseTask';

/** Conditions for offering an order. */
export interface UnlockConditions {
  readonly unlockProduceItems: readonly string[];
  readonly levelLimit: number;
  readonly unlockIds: readonly string[];
}

export interface ConditionedRow extends TaskRow {
  readonly unlockItems: readonly string[];
  readonly Levelunlockid: number;
  readonly unlockId: readonly string[];
}

export interface GroupRow extends ConditionedRow {
  readonly taskgroup: number;
}

/** An order that can belong to a group. */
export class BaseGroupTask<Row extends GroupRow = GroupRow> extends BaseTask<Row> implements UnlockConditions {
  /**
   * Ids of items. The player must have discovered each of them, or a higher item of its line. "0" means no condition.
   */
  readonly unlockProduceItems = this.configModel.unlockItems;
  /** Ids of the orders that the player must complete before this one is offered. */
  readonly unlockIds = this.configModel.unlockId;
  readonly levelLimit = this.configModel.Levelunlockid;
  /** 0 if the order belongs to no group. */
  readonly groupId = this.configModel.taskgroup;

  override getDefaultScore(): number {
    return 100;
  }
}
