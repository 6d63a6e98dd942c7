import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { BoardController } from '#board/registry/BoardController';
import { SummerSmartTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { registerClass } from '#framework/registry';
import { BaseSmartTaskHandler } from '#tasks/handlers/BaseSmartTaskHandler';
import { CupSmartTask } from './CupOrders';

/** Orders for what lies idle on the board of a cup; they stay until they are filled. */
@registerClass('CupSmartTaskHandler')
export class CupSmartTaskHandler extends BaseSmartTaskHandler<CupSmartTask> {
  initTasks(): void {
    for (const row of SummerSmartTaskModel.modelsArray)
      if (row.taskType === TaskType.CupSmartTask) this.registerTask(new CupSmartTask(row));
  }

  maxAcceptCount(): number {
    return 2;
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.CUP;
  }

  get takeTaskInterval(): number {
    return packNumber('30093', 300);
  }

  get boardGridDatas(): readonly GameBoardGrid[] {
    return BoardController.getCurBoardData()?.gameBoard.boardGrids ?? [];
  }
}
