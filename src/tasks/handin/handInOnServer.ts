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
  } finally {
    release();
    LoadingManager.instance?.hideLoading(spinner);
  }
  // Without a response, the server can have completed the order, too.
  if (PlayerManager.instance?.userData.taskData.checkTaskComplete(taskId, taskType)) return true;
  PlayerManager.sync();
  return false;
}

const savedIndexOf = (wareId: string): number =>
  PlayerManager.instance?.userData.unclaimedData.getPbWareHouseGridDatas().findIndex(({ id }) => id === wareId) ?? -1;
