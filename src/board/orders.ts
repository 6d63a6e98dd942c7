import type { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';

/**
 * The members of an order that the board uses. The board can't import the class `BaseTask`, because `BaseTask` belongs
 * to a higher layer.
 */
export interface BoardOrder {
  readonly taskItems: readonly { readonly goodId: string; isComplete: boolean }[];
  /** True if the player can hand in the order now. */
  readonly isReady: boolean;
  checkTaskComplete(): boolean;
  isUnlocked(board: BoardType): boolean;
  isTaskNeedItem(itemId: string): boolean;
}

export const OrdersChangedEvent = 'com.task.eventname.addTaskItem';

export const getOrderManager = () => Entry.getManager('TaskManager');

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [OrdersChangedEvent]: BoardType;
  }
}
