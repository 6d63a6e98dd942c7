import { PlayerManager } from '#data/PlayerManager';
import type { BoardType } from '#framework/constants/BoardType';
import { Logger } from '#framework/host/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { NetworkManager } from '#net/NetworkManager';
import { SaveUserDataRequestQueue } from '#net/SaveUserDataRequestQueue';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { EnMid, NcCompleteTaskSchema, NsUserDataSchema } from '#schema/pb';
import type { BaseTask } from '../orders/BaseTask';
import type { OrderBoard } from './OrderBoard';
import type { TakePlan } from './planTake';

const NOTHING_TO_TAKE: TakePlan = { fromBoard: [], fromWarehouse: [] };

/**
 * Asks the server to grant the rewards of an order. If it does, returns the items that the game must still remove.
 * Otherwise returns undefined, and the order stays.
 */
export async function handInOnServer(
  order: BaseTask,
  plan: TakePlan,
  boardType: BoardType,
  board: OrderBoard,
): Promise<TakePlan | undefined> {
  const { taskId, taskType } = order;
  const message = make(NcCompleteTaskSchema, {
    taskId,
    taskType,
    boardType,
    boardIds: plan.fromBoard.map(({ grid, neededItem }) => `${board.indexForGrid(grid)},${neededItem.itemId}`),
    warehouseIds: plan.fromWarehouse.map(({ slot, neededItem }) => `${savedIndexOf(slot.wareId)},${neededItem.itemId}`),
  });
  const request = NetworkManager.session.POST(EnMid.MID_NC_COMPLETE_TASK, message);
  const spinner = LoadingManager.instance?.showLoading();
  const release = PlayerManager.requests.begin();
  try {
    await SaveUserDataRequestQueue.appendRequest(request);
    // If the response contains no save, the rewards are only in the server save.
    if (!request.response?.takeResponsePart(NsUserDataSchema)) await fetchRewards();
    return findItems(plan);
  } catch (error) {
    Logger.error(`The server did not hand in order ${order.markStr}.`, error);
  } finally {
    release();
    LoadingManager.instance?.hideLoading(spinner);
  }
  // The items were taken by an earlier request, whose response was lost. Those that the player has now are new ones.
  if (request.response?.errorCode === EnErrorCode.CODE_GOT_REWARD) return NOTHING_TO_TAKE;
  // The response was lost, but the server has handed in the order.
  if (request.hasChangedSave) return findItems(plan);
  PlayerManager.sync();
  return undefined;
}

const fetchRewards = (): Promise<void> =>
  PlayerManager.queryLatestUserData(true).catch((error) =>
    Logger.info('The rewards of the order arrive with the next upload.', error),
  );

/**
 * Finds the current board cells of the items. The player can have moved them during the request, and the server can have
 * removed them.
 */
const findItems = (plan: TakePlan): TakePlan => ({
  ...plan,
  fromBoard: plan.fromBoard.flatMap((taken) => {
    const grid = boardGrids().find(({ item }) => item === taken.item);
    return grid ? [{ ...taken, grid }] : [];
  }),
});

const boardGrids = () => PlayerManager.instance?.userData.boardData?.gameBoard.boardGrids ?? [];

const savedIndexOf = (wareId: string): number =>
  PlayerManager.instance?.userData.unclaimedData.getPbWareHouseGridDatas().findIndex(({ id }) => id === wareId) ?? -1;
