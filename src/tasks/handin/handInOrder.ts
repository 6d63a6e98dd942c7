import type { BoardInPlay } from '#board/rules/moves/BoardInPlay';
import { takeItems, takeStoredItem } from '#board/rules/moves/takeItems';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/unsentPlay';
import { type Point, ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';
import { orderHandedIn } from '../orderMoments';
import type { BaseTask } from '../orders/BaseTask';
import { OrderPayout } from '../payout/OrderPayout';
import { completeOrder } from './completeOrder';
import { grantCatReward, type ShowCatReward } from './grantCatReward';
import type { TakePlan } from './planTake';

interface HandInOptions {
  /** The order's cell in the world. */
  readonly from?: Point;
  /** The server has handed it in: stored things are gone by now, plain rewards are in the save. */
  readonly isGranted?: boolean;
  readonly showCat?: ShowCatReward;
}

/**
 * Hands an order in, for the player's screen and for bots: exactly the planned things go, the rewards are paid, the order is
 * done and the next ones come. It runs in one go, so that no save and no reload sees half of it. The payment tells what
 * there is to show.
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
    if (!isGranted) for (const { slot } of fromWarehouse) takeStoredItem(slot, warehousePosition);
    // Some are paid with an event's points alone.
    if (!isGranted) unsentPlay.recordAction();
    const payment = manager.takeTaskCompleteRewards(order, from, boardType, !isGranted);
    OrderPayout.logErrors('the gift of the fortunate cat', () => grantCatReward(order, payment, showCat));
    OrderPayout.logErrors('what comes next', () => completeOrder(order, manager, boardType));
    orderHandedIn.emit(order, boardType);
    return payment;
  } finally {
    release();
    PlayerManager.sync();
  }
}
