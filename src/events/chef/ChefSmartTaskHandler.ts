import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ChefSmartTaskModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { BaseSmartTaskHandler } from '#tasks/handlers/BaseSmartTaskHandler';
import { BaseSmartTask } from '#tasks/orders/BaseSmartTask';
import type {} from './ChefController';

/** Offers the kitchen's orders for spare items. These are items of which the player has more than other orders need. */
@registerClass('ChefSmartTaskHandler')
export class ChefSmartTaskHandler extends BaseSmartTaskHandler {
  initTasks(): void {
    this.registerRows(ChefSmartTaskModel.modelsArray, (row) => new BaseSmartTask(row));
  }

  isTaskValid(board: BoardType): boolean {
    return board === BoardType.CHEF;
  }

  get boardGridDatas(): readonly GameBoardGrid[] {
    return Entry.getController('ChefController')?.userChefData?.boardData.gameBoard.boardGrids ?? [];
  }
}
