import type { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';

/** Type of an order, so that the board does not depend on the class `BaseTask`. */
export interface BoardOrder {
  readonly taskItems: readonly { readonly goodId: string; isComplete: boolean }[];
  canTake(): boolean;
  checkTaskComplete(): boolean;
  isUnlocked(board: BoardType): boolean;
  isTaskNeedItem(itemId: string): boolean;
}

/** Sent when the orders of a board may have changed. */
export const OrdersChangedEvent = 'com.task.eventname.addTaskItem';

export const getOrderManager = () => Entry.getManager('TaskManager');

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [OrdersChangedEvent]: BoardType;
  }
}
