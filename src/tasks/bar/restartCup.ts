import type { UnclaimedItemButton } from '#board/received/UnclaimedItemButton';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import type { BaseTask } from '../orders/BaseTask';
import type { Bar } from './Bar';

/**
 * Starts a cup again, if the player has requested this. Removes items of some item lines, and animates them to the cell
 * of the cup's last order.
 */
export function restartCup(bar: Bar, orders: readonly BaseTask[], received: UnclaimedItemButton | undefined): void {
  const isInCup = Entry.getManager('TabBarManager')?.isInCupModule;
  if (bar.boardType !== BoardType.CUP || !isInCup) return;
  const cups = Entry.getController('CupController');
  const cupData = cups?.curCupData;
  if (!cups || !cupData?.needCollect) return;
  const order = orders.find(
    (each) => each.taskType === TaskType.CupLimitTask && (each as { cupId?: string }).cupId === cupData.cupId,
  );
  const cell = order && bar.cellOf(order);
  if (!cell) return;
  cups.startCupActivity(cupData.cupId);
  const taskPosition = cell.boundNode.worldPosition;
  received?.collectItemsTo({ cupData, taskPosition });
  void bar.gameBoardView?.takeLineItemsFromBoard(cupData.resetChains, taskPosition);
  bar.arrange(true);
  PlayerManager.sync();
}
