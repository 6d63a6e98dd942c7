import { BaseTask, type TaskRow } from './BaseTask';

export interface SmartRow extends TaskRow {
  readonly unlockCount: number;
}

/** An order for things that the player holds already. */
export class BaseSmartTask<Row extends SmartRow = SmartRow> extends BaseTask<Row> {
  /** Spare copies of each wanted item that the player must hold before it is offered. */
  readonly unlockCount = this.configModel.unlockCount;

  override getDefaultScore(): number {
    return 70;
  }
}
