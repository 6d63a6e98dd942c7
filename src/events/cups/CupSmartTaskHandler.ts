import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { BoardController } from '#board/registry/BoardController';
import { SummerSmartTaskModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { BaseSmartTaskHandler } from '#tasks/handlers/BaseSmartTaskHandler';
import { CupSmartTask } from './CupOrders';

/** Offers orders for spare items on the board of a cup: items that the other orders do not need. */
@registerClass('CupSmartTaskHandler')
export class CupSmartTaskHandler extends BaseSmartTaskHandler<CupSmartTask> {
  initTasks(): void {
    this.registerRows(SummerSmartTaskModel.modelsArray, (row) => new CupSmartTask(row));
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.CUP;
  }

  get boardGridDatas(): readonly GameBoardGrid[] {
    return BoardController.getCurBoardData()?.gameBoard.boardGrids ?? [];
  }
}
