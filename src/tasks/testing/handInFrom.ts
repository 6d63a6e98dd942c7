import type { BoardPlay } from '#board/testing/BoardPlay';
import { ZERO } from '#engine/math';
import { handInOrder } from '../handin/handInOrder';
import { planTake } from '../handin/planTake';
import type { BaseTask } from '../orders/BaseTask';

/** Hands in an order for a bot, with items from its board. Returns false if an item is missing. */
export function handInFrom(board: BoardPlay, order: BaseTask): boolean {
  const neededItems = order.taskItems.map(({ goodId }) => ({ itemId: goodId, position: ZERO }));
  const plan = planTake(neededItems, board.movableGrids, []);
  if (!plan) return false;
  board.recordOrder(
    neededItems.map(({ itemId }) => itemId),
    () => handInOrder(board, order, plan),
  );
  return true;
}
