import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ChefSmartTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseSmartTaskHandler } from '#tasks/handlers/BaseSmartTaskHandler';
import { BaseSmartTask } from '#tasks/orders/BaseSmartTask';
import type {} from './ChefController';

/** An order for something of which the kitchen has more than it needs. */
class ChefSmartTask extends BaseSmartTask<ChefSmartTaskModel> {
  override getDefaultScore(): number {
    return 70;
  }
}

/** The kitchen's orders for spare things. */
@registerClass('ChefSmartTaskHandler')
export class ChefSmartTaskHandler extends BaseSmartTaskHandler<ChefSmartTask> {
  initTasks(): void {
    for (const row of ChefSmartTaskModel.modelsArray) {
      if (row.taskType === this.taskType) this.registerTask(new ChefSmartTask(row));
    }
  }

  maxAcceptCount(): number {
    return 2;
  }

  isTaskValid(board: BoardType): boolean {
    return board === BoardType.CHEF;
  }

  get takeTaskInterval(): number {
    return packNumber('30093', 300);
  }

  get boardGridDatas(): readonly GameBoardGrid[] {
    return Entry.getController('ChefController')?.userChefData?.boardData.gameBoard.boardGrids ?? [];
  }
}
