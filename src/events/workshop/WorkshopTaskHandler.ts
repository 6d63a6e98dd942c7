/*
 * Gives the shared handler for loop orders its workshop parts: the table of orders, the kind of
 * points they earn, and the run that the workshop's controller holds.
 */
import { ShoptaskModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TaskRewardType } from '#tasks/TaskInterface';
import { LoopOrderHandler } from '../looporder/LoopOrderHandler';
import type { LoopRun } from '../looporder/LoopRun';
import type {} from './WorkshopController';

@registerClass('WorkshopTaskHandler')
export class WorkshopTaskHandler extends LoopOrderHandler {
  protected readonly points = TaskRewardType.WorkshopPassValue;

  protected get rows(): readonly ShoptaskModel[] {
    return ShoptaskModel.modelsArray;
  }

  /**
   * Looked up at each access, and undefined while there is no controller.
   */
  protected get run(): LoopRun | undefined {
    return Entry.getController('WorkshopController')?.run;
  }
}
