import { BaseTask, type TaskRow } from './BaseTask';

export interface SmartRow extends TaskRow {
  readonly unlockCount: number;
}

/** An order for spare items of the player. */
export class BaseSmartTask<Row extends SmartRow = SmartRow> extends BaseTask<Row> {
  /** Number of spare copies that the player must have of each needed item before the order is offered. */
  readonly unlockCount = this.configModel.unlockCount;

  override getDefaultScore(): number {
    return 70;
  }
}
