import { PlayerManager } from '#data/PlayerManager';
import type { BoardType } from '#framework/constants/BoardType';
import { Logger } from '#framework/host/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { make } from '#schema/codec';
import { EnMid, NcCompleteTaskSchema } from '#schema/pb';
import type { BaseTask } from '../orders/BaseTask';
import type { OrderBoard } from './OrderBoard';
import type { TakePlan } from './planTake';

/**
 * Asks the server to hand in an order. Returns true if the order is then completed in the save. Otherwise the order
 * stays.
 */
export async function handInOnServer(
  order: BaseTask,
  plan: TakePlan,
  boardType: BoardType,
  board: OrderBoard,
): Promise<boolean> {
  const { taskId, taskType } = order;
  const message = make(NcCompleteTaskSchema, {
    taskId,
    taskType,
    boardType,
    boardIds: plan.fromBoard.map(({ grid, neededItem }) => `${board.indexForGrid(grid)},${neededItem.itemId}`),
    warehouseIds: plan.fromWarehouse.map(({ slot, neededItem }) => `${savedIndexOf(slot.wareId)},${neededItem.itemId}`),
  });
  const spinner = LoadingManager.instance?.showLoading();
  const release = PlayerManager.requests.begin();
  try {
    await SaveUserDataRequestQueue.appendRequest(NetworkManager.session.POST(EnMid.MID_NC_COMPLETE_TASK, message));
  } catch (error) {
    Logger.error(`The server did not hand in order ${order.markStr}.`, error);
  }
  try {
    // Loads the server save, because the response can be lost although the server has completed the order.
    if (!isDone(order)) await PlayerManager.queryLatestUserData(true);
  } catch (error) {
    Logger.error('The server save could not be loaded.', error);
  } finally {
    release();
    LoadingManager.instance?.hideLoading(spinner);
  }
  if (isDone(order)) return true;
  PlayerManager.sync();
  return false;
}

const isDone = ({ taskId, taskType }: BaseTask): boolean =>
  PlayerManager.instance?.userData.taskData.checkTaskComplete(taskId, taskType) ?? false;

const savedIndexOf = (wareId: string): number =>
  PlayerManager.instance?.userData.unclaimedData.getPbWareHouseGridDatas().findIndex(({ id }) => id === wareId) ?? -1;
