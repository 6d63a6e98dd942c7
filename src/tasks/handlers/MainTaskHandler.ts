/*
 * Turns the main orders from the order table into tasks for the main board, while the base class
 * decides which of them to offer. After registration it checks whether the saved completion of the
 * bag order still matches what the player owns. If the bag is gone, that order goes back to the
 * unaccepted state.
 */
import { MainTaskModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { Warehouse } from '#data/Warehouse';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import '#board/data/UserBoardDataModel';
import { MainTask } from '../orders/MainTask';
import { BagItemId, BagTaskId } from '../TaskInterface';
import { BaseGroupTaskHandler, type RoundPacks } from './BaseGroupTaskHandler';

/** Offers the main orders of the main board. */
@registerClass('MainTaskHandler')
export class MainTaskHandler extends BaseGroupTaskHandler<MainTask> {
  protected readonly roundPacks: RoundPacks = {
    1: 'mainRound1',
    2: 'mainRound2',
    3: 'mainRound3',
    4: 'mainRound4',
    5: 'mainRound5',
    6: 'mainRound6',
    7: 'mainRound7',
  };

  initTasks(): void {
    this.registerRows(MainTaskModel.modelsArray, (row) => new MainTask(row));
    // Needs the registered orders: setTaskStateWithId finds the order by id and only logs an error
    // if it is not there.
    this.checkBagStatus();
  }

  maxAcceptCount(): number {
    return packNumber('maxMainOrders');
  }

  isTaskValid(boardType: BoardType): boolean {
    return boardType === BoardType.MAIN;
  }

  /** If the player has lost the bag, makes the order that gives it available again. The bag is a producer. */
  checkBagStatus(): void {
    const save = PlayerManager.instance?.userData;
    // An order that is not saved as completed needs no reset, so an accepted bag order keeps its
    // state.
    if (!save || !this.userTaskData?.checkTaskComplete(BagTaskId, TaskType.MainTask)) return;
    // One copy in any of these places is enough: on the board, among the unclaimed items or in the
    // warehouse.
    const hasBag =
      save.boardData?.gameBoard.hasItemIdInBoard(BagItemId) ||
      save.unclaimedData.unclaimedItemData.has(BagItemId) ||
      new Warehouse(() => save.unclaimedData).getItemById(BagItemId) !== undefined;
    if (!hasBag) this.setTaskStateWithId(BagTaskId, TaskState.CanNotAccept);
  }
}
