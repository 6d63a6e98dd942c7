import type { Node } from '#engine/Node';
import type { BoardType } from '#framework/BoardType';
import type { BaseView } from '#framework/views/BaseView';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import type { TaskBottom } from '../cells/TaskBottom';
import type { OrderBoard } from '../handin/OrderBoard';
import type { BaseTask } from '../orders/BaseTask';
import type { TrailingCell } from './SideCell';

/** The order bar as its parts see it. */
export interface Bar extends BaseView {
  readonly boardType: BoardType;
  readonly gameBoardView: OrderBoard | undefined;
  /** What scrolls: all cells stand on it. */
  readonly strip: Node;
  /** Of the middle of the cells above the strip's foot. */
  readonly cellCenterHeight: number;
  /** What stands behind the orders. */
  readonly trailing: readonly TrailingCell[];
  /** Something has come or gone: everything finds its place anew. */
  arrange(animated: boolean): void;
  /** Cells of a kind can be made by now. */
  onCellsCame(): void;
  completeTask(order: BaseTask): boolean;
  /** The player asks for another order in place of this one; its kind knows the price. */
  exchange(order: BaseTask): void;
  /** The time of an order is up. */
  expire(order: BaseTask): void;
  /** The order goes without pay, and the next ones come; false while it is being handed in. */
  replaceOrder(order: BaseTask): boolean;
  /** A limited cup that begins anew collects what the player has of its lines. */
  checkCollectItems(): void;
  cellOf(order: BaseTask): BaseTaskBottom | undefined;
  /** The cell's won things fly to the list of received items. */
  animateToReceivedItems(cell: TaskBottom): Promise<void>;
  /** Nothing was taken: the order stays. */
  onRestored(): void;
  /** The cell has shown that its order is done. */
  onCompleted(order: BaseTask): void;
}
