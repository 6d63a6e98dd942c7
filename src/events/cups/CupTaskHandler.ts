import { SummerTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { BoardType } from '#framework/BoardType';
import { registerClass } from '#framework/registry';
import { BaseGroupTaskHandler } from '#tasks/handlers/BaseGroupTaskHandler';
import { CupTask } from './CupOrders';

/** The orders on the boards of the cups; all cups share them, and a cup that begins again goes on with them. */
@registerClass('CupTaskHandler')
export class CupTaskHandler extends BaseGroupTaskHandler<CupTask> {
  protected readonly rounds = { 1: '30135', 2: '30136', 3: '30137', 4: '30138' };

  initTasks(): void {
    this.registerRows(SummerTaskModel.modelsArray, (row) => new CupTask(row));
  }

  maxAcceptCount(): number {
    return packNumber('30044');
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.CUP;
  }
}
