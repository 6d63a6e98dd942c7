import { ChefLimitedTaskModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TaskRewardType } from '#tasks/TaskInterface';
import { LoopOrderHandler } from '../looporder/LoopOrderHandler';
import type { LoopRun } from '../looporder/LoopRun';
import type {} from './ChefController';

@registerClass('ChefLimitedTaskHandler')
export class ChefLimitedTaskHandler extends LoopOrderHandler {
  protected readonly points = TaskRewardType.ChefPassValue;

  protected get rows(): readonly ChefLimitedTaskModel[] {
    return ChefLimitedTaskModel.modelsArray;
  }

  protected get run(): LoopRun | undefined {
    return Entry.getController('ChefController')?.run;
  }
}
