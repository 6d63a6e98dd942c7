import type { Node } from '#engine/Node';
import type { BoardType } from '#framework/constants/BoardType';
import type { BaseView } from '#framework/views/BaseView';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import type { TaskBottom } from '../cells/TaskBottom';
import type { OrderBoard } from '../handin/OrderBoard';
import type { BaseTask } from '../orders/BaseTask';
import type { TrailingCell } from './SideCell';

/** Members of the order bar that its parts use. `TaskView` implements them. */
export interface Bar extends BaseView {
  readonly boardType: BoardType;
  readonly gameBoardView: OrderBoard | undefined;
  /** The node that scrolls. It contains all cells. */
  readonly strip: Node;
  /** Default y position of the cells on the strip. */
  readonly cellCenterHeight: number;
  /** Cells behind the last order, such as the piggy bank. */
  readonly trailing: readonly TrailingCell[];
  /** Updates the cells. Their positions stay the same while an order is handed in. */
  arrange(animated: boolean): void;
  /** Called when the prefab of an order cell has loaded. Orders that need this prefab can then be shown. */
  onCellsLoaded(): void;
  completeTask(order: BaseTask): boolean;
  /** Called when the player taps the button that exchanges an order for another one. */
  exchange(order: BaseTask): void;
  expire(order: BaseTask): void;
  /**
   * Removes an order without a reward and accepts the next ones. Returns false if the order is no longer accepted, or
   * if it is just being handed in.
   */
  replaceOrder(order: BaseTask): boolean;
  /** Starts a cup again, if the player has requested this. */
  checkCollectItems(): void;
  cellOf(order: BaseTask): BaseTaskBottom | undefined;
  /**
   * Animates the item rewards of a cell to the button of the received items, or to the button that leads to the main
   * board.
   */
  animateToReceivedItems(cell: TaskBottom): Promise<void>;
  /** Called when an order was not handed in, for example because the player has cancelled. */
  onHandInCancelled(): void;
  /** Called when an order is completed and its cell can be removed or reused. */
  onCompleted(order: BaseTask): void;
}
