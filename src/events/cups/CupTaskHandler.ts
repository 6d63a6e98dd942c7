/*
 * Registers one order for each row of the task table and accepts them only on cup boards. The rows
 * are not filtered by cup, which is why every cup draws on the same set.
 */
import { SummerTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { BaseGroupTaskHandler, type RoundPacks } from '#tasks/handlers/BaseGroupTaskHandler';
import { CupTask } from './CupOrders';

/** Orders on the boards of the cups. All cups share these orders. */
@registerClass('CupTaskHandler')
export class CupTaskHandler extends BaseGroupTaskHandler<CupTask> {
  /**
   * Maps the round numbers 1 to 4 to names of packs; a fifth round would need its own entry here.
   */
  protected readonly roundPacks: RoundPacks = { 1: 'cupRound1', 2: 'cupRound2', 3: 'cupRound3', 4: 'cupRound4' };

  initTasks(): void {
    this.registerRows(SummerTaskModel.modelsArray, (row) => new CupTask(row));
  }

  maxAcceptCount(): number {
    return packNumber('maxMainOrders');
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.CUP;
  }
}
