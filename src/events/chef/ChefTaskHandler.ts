import { ChefTaskModel } from '#config/generated/models';
import { BoardType } from '#framework/BoardType';
import { registerClass } from '#framework/registry';
import { BaseGroupTaskHandler } from '#tasks/handlers/BaseGroupTaskHandler';
import { BaseGroupTask } from '#tasks/orders/BaseGroupTask';

/** Rows of "packs" with the order behind which a group begins anew. */
const ROUNDS: Readonly<Record<number, string>> = { 1: '30142', 2: '30143', 3: '30144', 4: '30145' };

/** An order of the kitchen. */
class ChefTask extends BaseGroupTask<ChefTaskModel> {
  override getDefaultScore(): number {
    return 100;
  }
}

/** The orders of the kitchen: one of each group at a time. */
@registerClass('ChefTaskHandler')
export class ChefTaskHandler extends BaseGroupTaskHandler<ChefTask> {
  initTasks(): void {
    for (const row of ChefTaskModel.modelsArray) {
      if (row.taskType === this.taskType) this.registerTask(new ChefTask(row));
    }
  }

  maxAcceptCount(): number {
    return this.allGroupTasks.size;
  }

  isTaskValid(board: BoardType): boolean {
    return board === BoardType.CHEF;
  }

  override needSaveAcceptTime(): boolean {
    return true;
  }

  getRedoTaskPackId(groupId: number): string {
    return ROUNDS[groupId] ?? '';
  }
}
