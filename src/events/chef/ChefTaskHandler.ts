import { ChefTaskModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { BaseGroupTaskHandler, type RoundPacks } from '#tasks/handlers/BaseGroupTaskHandler';
import { BaseGroupTask } from '#tasks/orders/BaseGroupTask';

/** The normal orders of the kitchen. */
@registerClass('ChefTaskHandler')
export class ChefTaskHandler extends BaseGroupTaskHandler {
  protected readonly roundPacks: RoundPacks = { 1: 'chefRound1', 2: 'chefRound2', 3: 'chefRound3', 4: 'chefRound4' };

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
