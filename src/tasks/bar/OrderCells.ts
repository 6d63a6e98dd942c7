import type { Prefab } from '#engine/assets/assets';
import { instantiate } from '#engine/prefab/instantiate';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { classByName } from '#framework/classes/registry';
import { GameUtils } from '#framework/utils/GameUtils';
import type { BaseView } from '#framework/views/BaseView';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { customerOf } from '../cells/customers';
import { TaskBottom } from '../cells/TaskBottom';
import type { BaseTask } from '../orders/BaseTask';
import { TaskAnimType } from '../TaskInterface';
import type { Bar } from './Bar';
import { cellClassOf } from './cellKinds';

type CellClass = (new (
  bar: BaseView,
) => BaseTaskBottom) & {
  /** Loads the prefab of the cell. Not needed if this prefab is an asset of the order bar. */
  loadPrefab?(): Promise<Prefab | undefined>;
};

/**
 * Creates the order cells and moves them. Cells that are no longer needed are reused for other orders. Owned by
 * `TaskView`.
 */
export class OrderCells {
  /** Orders on the bar, from left to right. */
  orders: readonly BaseTask[] = [];
  private barHeight = 0;
  private readonly cells = new Map<string, BaseTaskBottom>();
  private readonly unusedCells = new Map<string, BaseTaskBottom[]>();
  private readonly prefabs = new Map<string, Prefab | undefined>();
  /** Cells that have not appeared on the bar yet. */
  private readonly newCells = new Set<BaseTaskBottom>();

  constructor(private readonly bar: Bar) {}

  /** Height of the order bar. Customers are larger on a higher bar. */
  set heightAboveFoot(height: number) {
    this.barHeight = height;
    for (const cell of this.cells.values()) cell.setHeightAboveFoot(height);
  }

  get all(): BaseTaskBottom[] {
    return [...this.cells.values()];
  }

  /** The cells, ordered from left to right. */
  get inOrder(): BaseTaskBottom[] {
    return this.orders.flatMap((order) => this.cellOf(order) ?? []);
  }

  cellOf(order: BaseTask | undefined): BaseTaskBottom | undefined {
    return order && this.cells.get(order.markStr);
  }

  /** Gives each order a cell, unless the prefab of the cell is still loading. Removes the cells of all other orders. */
  assignOrders(orders: readonly BaseTask[]): void {
    this.orders = orders;
    const orderIds = new Set(orders.map((order) => order.markStr));
    for (const [mark, cell] of [...this.cells]) if (!orderIds.has(mark)) this.releaseCell(mark, cell);
    orders.forEach((order, index) => {
      const cell = this.cellOf(order) ?? this.addCell(order);
      if (!cell) return;
      cell.index = index;
      // Some handlers create new objects for the same orders when the player changes the board.
      if (cell.task !== order) cell.setTask(order);
    });
  }

  /**
   * Moves the cells to these x positions. New cells appear there. Returns true if new cells appear with an animation.
   */
  moveCells(centers: readonly number[], animated: boolean): boolean {
    const hasNew = this.newCells.size > 0;
    this.inOrder.forEach((cell, index) => {
      const x = centers[index] ?? 0;
      const isNew = this.newCells.delete(cell);
      if (!isNew && cell.restX === x) return;
      cell.restX = x;
      if (animated) cell.playAnim(isNew ? TaskAnimType.SHOW : TaskAnimType.MOVE, x);
      else cell.boundNode.x = x;
    });
    return hasNew && animated;
  }

  refresh(): void {
    for (const cell of this.cells.values()) cell.updateView();
  }

  /** Chooses the customers of the orders again. */
  updateCustomers(): void {
    for (const cell of this.cells.values()) this.chooseCustomer(cell);
  }

  /** Hides the cells outside of the visible part of the strip, so that they are neither rendered nor animated. */
  cull(left: number, right: number): void {
    for (const cell of this.cells.values()) {
      const half = cell.width / 2;
      const isNear = (x: number) => x + half > left && x - half < right;
      cell.boundNode.active = isNear(cell.boundNode.x) || isNear(cell.restX);
    }
  }

  /**
   * Removes a completed order. If its cell has `staysForNextOrder` and there is a next order, the cell shows the next
   * order. Otherwise the cell is released.
   */
  finishOrder(order: BaseTask, next: readonly BaseTask[]): void {
    const cell = this.cellOf(order);
    if (!cell) return;
    this.cells.delete(order.markStr);
    // Finds the next order without a cell. This can be the completed order again, because its cell was removed from
    // `cells` above.
    const nextOrder = cell.staysForNextOrder ? next.find((each) => !this.cellOf(each)) : undefined;
    if (nextOrder) {
      this.cells.set(nextOrder.markStr, cell);
      cell.setTask(nextOrder);
    }
    if (cell.staysForNextOrder) cell.onTaskComplete(order);
    if (!nextOrder) this.releaseCell(order.markStr, cell);
  }

  private addCell(order: BaseTask): BaseTaskBottom | undefined {
    const kind = cellClassOf(order.taskType);
    const cell = this.unusedCells.get(kind)?.pop() ?? this.createCell(kind);
    if (!cell) return undefined;
    this.cells.set(order.markStr, cell);
    this.newCells.add(cell);
    const { boundNode: node } = cell;
    this.bar.strip.addChild(node);
    node.y = this.bar.cellCenterHeight;
    cell.boardType = this.bar.boardType;
    cell.heightAboveFoot = this.barHeight;
    cell.setTask(order);
    this.chooseCustomer(cell);
    return cell;
  }

  private releaseCell(mark: string, cell: BaseTaskBottom): void {
    this.cells.delete(mark);
    this.newCells.delete(cell);
    cell.freeSelf();
    const kind = cell.viewClassName;
    this.unusedCells.set(kind, [...(this.unusedCells.get(kind) ?? []), cell]);
  }

  private createCell(kind: string): BaseTaskBottom | undefined {
    const Cell = classByName(kind) as CellClass | undefined;
    const prefab = Cell && this.prefabOf(kind, Cell);
    if (!Cell || !prefab) return undefined;
    const cell = new Cell(this.bar);
    cell.bindNode(instantiate(prefab));
    if (cell.completeBtn) cell.completeBtn.onClick = (order) => this.bar.completeTask(order);
    cell.onRefreshClick = (order = cell.task) => order && this.bar.exchange(order);
    cell.onTimeoutHandler = (order = cell.task) => order && this.bar.expire(order);
    cell.restartCall = () => this.bar.checkCollectItems();
    return cell;
  }

  /**
   * Returns the prefab of a kind of cell, or undefined while it is loading. `onCellsLoaded` is called when it is
   * loaded.
   */
  private prefabOf(kind: string, Cell: CellClass): Prefab | undefined {
    const barPrefab = this.bar.getPrefabWithName(GameUtils.camelCaseToUnderScore(kind));
    if (barPrefab || this.prefabs.has(kind) || !Cell.loadPrefab) return barPrefab ?? this.prefabs.get(kind);
    this.prefabs.set(kind, undefined);
    void this.loadPrefabOf(kind, Cell);
    return undefined;
  }

  private async loadPrefabOf(kind: string, Cell: CellClass): Promise<void> {
    const load = async () => Cell.loadPrefab?.();
    const prefab = await retryUntilLoaded(`The prefab of the order cell ${kind}`, load, () => this.bar.isValid());
    if (prefab) this.prefabs.set(kind, prefab);
    else this.prefabs.delete(kind);
    if (prefab && this.bar.isValid()) this.bar.onCellsLoaded();
  }

  private chooseCustomer(cell: BaseTaskBottom): void {
    if (!(cell instanceof TaskBottom) || !cell.task) return;
    const others = this.all.filter((each) => each !== cell);
    const shownCustomers = others.map((each) => (each instanceof TaskBottom ? each.customer : ''));
    cell.customer = customerOf(cell.task, shownCustomers);
  }
}
