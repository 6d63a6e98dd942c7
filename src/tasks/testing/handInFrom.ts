import type { BoardPlay } from '#board/testing/BoardPlay';
import { ZERO } from '#engine/math';
import { handOver } from '../handin/handOver';
import { planTake } from '../handin/planTake';
import type { BaseTask } from '../orders/BaseTask';

/** A bot hands an order in with what lies free on its board; false when something is missing. */
export function handInFrom(board: BoardPlay, order: BaseTask): boolean {
  const wanted = order.taskItems.map(({ goodId }) => ({ itemId: goodId, position: ZERO }));
  const plan = planTake(wanted, board.free, []);
  if (!plan) return false;
  board.bookOrder(
    wanted.map(({ itemId }) => itemId),
    () => handOver(board, order, plan),
  );
  return true;
}
