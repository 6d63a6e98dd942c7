import { SummerTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { TaskType } from '#data/TaskType';
import { BoardType } from '#framework/BoardType';
import { registerClass } from '#framework/registry';
import { BaseGroupTaskHandler } from '#tasks/handlers/BaseGroupTaskHandler';
import { CupTask } from './CupOrders';

const ROUND_PARAMETERS: Readonly<Record<number, string>> = { 1: '30135', 2: '30136', 3: '30137', 4: '30138' };

/** The orders on the boards of the cups; all cups share them, and a cup that begins again goes on with them. */
@registerClass('CupTaskHandler')
export class CupTaskHandler extends BaseGroupTaskHandler<CupTask> {
  initTasks(): void {
    for (const row of SummerTaskModel.modelsArray)
      if (row.taskType === TaskType.CupTask) this.registerTask(new CupTask(row));
  }

  maxAcceptCount(): number {
    return packNumber('30044');
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.CUP;
  }

  override needSaveAcceptTime(): boolean {
    return true;
  }

  getRedoTaskPackId(groupId: number): string {
    return ROUND_PARAMETERS[groupId] ?? '';
  }
}
