import { ChefTaskModel } from '#config/generated/models';
import { BoardType } from '#framework/BoardType';
import { registerClass } from '#framework/registry';
import { BaseGroupTaskHandler } from '#tasks/handlers/BaseGroupTaskHandler';
import { BaseGroupTask } from '#tasks/orders/BaseGroupTask';

/** The orders of the kitchen: one of each group at a time. */
@registerClass('ChefTaskHandler')
export class ChefTaskHandler extends BaseGroupTaskHandler {
  protected readonly rounds = { 1: '30142', 2: '30143', 3: '30144', 4: '30145' };

  initTasks(): void {
    this.registerRows(ChefTaskModel.modelsArray, (row) => new BaseGroupTask(row));
  }

  maxAcceptCount(): number {
    return this.allGroupTasks.size;
  }

  isTaskValid(board: BoardType): boolean {
    return board === BoardType.CHEF;
  }
}
