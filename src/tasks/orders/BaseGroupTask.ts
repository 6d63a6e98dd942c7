import { BaseTask, type TaskRow } from './BaseTask';

/** What must be true before an order is offered. */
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

/** An order that is offered group by group. */
export class BaseGroupTask<Row extends GroupRow = GroupRow> extends BaseTask<Row> implements UnlockConditions {
  /** Items that must have been discovered. */
  readonly unlockProduceItems = this.configModel.unlockItems;
  /** Orders that must have been completed. */
  readonly unlockIds = this.configModel.unlockId;
  readonly levelLimit = this.configModel.Levelunlockid;
  /** 0 for none. */
  readonly groupId = this.configModel.taskgroup;

  override getDefaultScore(): number {
    return 100;
  }
}
