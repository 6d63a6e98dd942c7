import type { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';

/** An order as the board sees it. */
export interface BoardOrder {
  readonly taskItems: readonly { readonly goodId: string; isComplete: boolean }[];
  canTake(): boolean;
  checkTaskComplete(): boolean;
  isUnlocked(board: BoardType): boolean;
  isTaskNeedItem(itemId: string): boolean;
}

/** The bar has added or replaced orders of a board. */
export const OrdersChangedEvent = 'com.task.eventname.addTaskItem';

export const orderManager = () => Entry.getManager('TaskManager');

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [OrdersChangedEvent]: BoardType;
  }
}
