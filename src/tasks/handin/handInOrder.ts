import type { BoardInPlay } from '#board/rules/moves/BoardInPlay';
import { takeItems, takeStoredItem } from '#board/rules/moves/takeItems';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { type Point, ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';
import { orderHandedIn } from '../orderMoments';
import type { BaseTask } from '../orders/BaseTask';
import { OrderPayout } from '../payout/OrderPayout';
import { completeOrder } from './completeOrder';
import { grantCatReward, type ShowCatReward } from './grantCatReward';
import type { TakePlan } from './planTake';

interface HandInOptions {
  /** World coordinates of the order's cell. */
  readonly from?: Point;
  /**
   * True if the server has already added the rewarded items, resources and cards. It can also have removed the items
   * from the warehouse.
   */
  readonly isGranted?: boolean;
  readonly showCat?: ShowCatReward;
}

/**
 * Hands in an order: removes the planned items, grants the rewards, completes the order and accepts the next ones. This
 * is synchronous, so that no save contains only a part of it. Returns the animations of the rewards.
 */
export function handInOrder(
  board: Pick<BoardInPlay, 'boardData' | 'toWorld'>,
  order: BaseTask,
  { fromBoard, fromWarehouse }: TakePlan,
  { from = ZERO, isGranted = false, showCat }: HandInOptions = {},
): OrderPayout | undefined {
  const manager = Entry.getManager('TaskManager');
  if (!manager) return undefined;
  const { boardType } = board.boardData;
  const release = PlayerManager.requests.begin();
  try {
    takeItems(
      board,
      fromBoard.map(({ grid }) => grid),
    );
    const warehousePosition = Entry.getController('WareHouseViewController')?.entryWorldPosition ?? ZERO;
    for (const { slot, item } of fromWarehouse)
      if (slot.itemData?.itemId === item.itemId) takeStoredItem(slot, warehousePosition);
    // Marks the progress as unsent even if the order gives no rewards.
    if (!isGranted) unsentPlay.recordAction();
    const payout = manager.takeTaskCompleteRewards(order, from, boardType, !isGranted);
    OrderPayout.logErrors('the reward of the fortunate cat', () => grantCatReward(order, payout, showCat));
    OrderPayout.logErrors('accepting the next orders', () => completeOrder(order, manager, boardType));
    orderHandedIn.emit(order, boardType);
    return payout;
  } finally {
    release();
    PlayerManager.sync();
  }
}
