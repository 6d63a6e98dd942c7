import type { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';

/** An order as the board sees it. */
export interface BoardOrder {
  readonly taskItems: readonly { readonly goodId: string; isComplete: boolean }[];
  checkTaskComplete(): boolean;
  isUnlocked(board: BoardType): boolean;
  isTaskNeedItem(itemId: string): boolean;
}

interface Orders {
  getAllDoingTasks(board: BoardType): readonly BoardOrder[];
  getAllNeedItemIds(board: BoardType): readonly string[];
  updateTaskView(hasNewCompleteTask: boolean, board: BoardType): void;
  /** A timed order has run out, and the player has yet to say whether to keep it. */
  needAskKeepTask?(): boolean;
}

/** The bar has added or replaced orders of a board. */
export const OrdersChangedEvent = 'com.task.eventname.addTaskItem';

export const orderManager = (): Orders | undefined => Entry.getManagerByName<Orders>('TaskManager');
