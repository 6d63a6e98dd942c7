import { PlayerManager } from '#data/PlayerManager';
import { type Point, ZERO } from '#engine/math';
import { PromiseError } from '#framework/async/PromiseError';
import { Entry } from '#framework/Entry';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { GridChangeSource } from '../items/ItemDefine';
import { isProduceItemType } from '../items/itemLines';
import { isAvoidedByOrders } from '../marks/markDefinitions';
import { type BoardOrder, getOrderManager } from '../orders';
import { gridsWithLines } from '../recycling/lineRecycling';
import { takeItems } from '../rules/moves/takeItems';
import type { GameBoardView } from './GameBoardView';

/** An item that an order needs, and where its animation ends, in world coordinates. */
export interface TakeRequest {
  readonly itemId: string;
  readonly position: Point;
  /**
   * The preferred cell for taking the item. If several requests have a cell, only the first of these cells is
   * preferred.
   */
  readonly grid?: GameBoardGrid;
}

export interface TakePair {
  readonly vector: Point;
  readonly position: Point;
}

/** An item that was removed from the board or the warehouse, and where its animation ends, in world coordinates. */
export interface TakenItem {
  readonly item: BaseItem;
  readonly grid?: GameBoardGrid;
  readonly neededItem: { readonly position: Point };
}

/** Updates the orders when the board changes, and animates the items that orders take. */
export class BoardOrders {
  constructor(private readonly board: GameBoardView) {}

  onBoardItemChange(): void {
    this.refreshTasks();
    const vectors = this.board.gameBoard.boardGrids.map(({ vector }) => vector);
    this.board.cells.refreshWithoutMarks(vectors);
  }

  /**
   * Updates which items of the orders are available on the board or in the warehouse. The same item can count for
   * several orders.
   */
  refreshTasks(): void {
    const { boardType } = this.board.boardData;
    const boardItemIds = this.getUsableGrids().flatMap(({ item }) => item?.itemId ?? []);
    const { wareHouseDatas = [], vipWareHouseDatas = [] } = PlayerManager.instance?.userData.unclaimedData ?? {};
    const storedItemIds = [...wareHouseDatas, ...vipWareHouseDatas].flatMap(({ itemData }) => itemData?.itemId ?? []);
    let changed = false;
    let newlyComplete = false;
    for (const order of getOrderManager()?.getAllDoingTasks(boardType) ?? []) {
      if (!order.isUnlocked(boardType)) continue;
      const wasComplete = order.checkTaskComplete();
      changed = updateCompletion(order, [...boardItemIds, ...storedItemIds]) || changed;
      newlyComplete ||= !wasComplete && order.checkTaskComplete();
    }
    if (changed) getOrderManager()?.updateTaskView(newlyComplete, boardType);
  }

  /** Sets `taskNeed` of the items in these cells: true if an order needs the item. Skips covered items. */
  refreshTaskStatusFlagAt(vectors: readonly Point[]): void {
    const neededIds = new Set(getOrderManager()?.getAllNeedItemIds(this.board.boardData.boardType));
    for (const vector of vectors) {
      const item = this.board.gameBoard.gridAt(vector)?.item;
      if (item?.itemId && !item.isFrozen) item.taskNeed = neededIds.has(item.itemId);
    }
  }

  clearItemAtVector(vector: Point): void {
    const grid = this.board.gameBoard.gridAt(vector);
    if (grid) this.clearAndUpdate(grid, () => grid.clearItem());
  }

  /**
   * Calls `clear`, which must remove the item of this cell, and updates the view. Does nothing if the cell has no item.
   */
  clearAndUpdate(grid: GameBoardGrid, clear: () => void): void {
    if (!grid.isItemValid) return;
    const { board } = this;
    if (grid.equalTo(board.selection.grid)) {
      board.selection.reset();
      board.layers.touch.ignoreDoubleClick();
    }
    const wasNeeded = grid.item?.taskNeed;
    clear();
    board.refreshGridItems(grid.vector);
    board.refreshGridDisplay(grid.vector);
    if (wasNeeded) this.refreshTasks();
  }

  canTakeItems(requests: readonly TakeRequest[]): boolean {
    return this.assignGrids(requests).length === requests.length;
  }

  /** Removes these items from the board, and animates them. Rejects without removing any of them if one is missing. */
  async takeItemsFromBoard(requests: readonly TakeRequest[]): Promise<void> {
    const pairs = this.assignGrids(requests);
    if (pairs.length < requests.length) throw new PromiseError('Not enough items in board.');
    const grids = pairs.flatMap(({ vector }) => this.board.gameBoard.gridAt(vector) ?? []);
    await this.flyGridToPos(pairs, grids);
  }

  getLegalItemsByInfo(requests: readonly TakeRequest[]) {
    return {
      validGrids: this.findGridsWithItems(requests.map(({ itemId }) => itemId)),
      takeInfos: this.assignGrids(requests),
    };
  }

  /** Removes the items at once, and then animates them. */
  async flyGridToPos(pairs: readonly TakePair[], grids: readonly GameBoardGrid[]): Promise<void> {
    const takenItems = pairs.map(({ vector, position }) => {
      const grid = this.board.gameBoard.gridAt(vector);
      const item = grid?.isItemValid ? grid.item : undefined;
      if (!grid || !item) throw new PromiseError(`No valid item at grid ${JSON.stringify(vector)}.`);
      return { grid, item, neededItem: { position } };
    });
    this.unselect(grids);
    takeItems(
      this.board,
      takenItems.map(({ grid }) => grid),
    );
    await this.showTaken(takenItems);
  }

  /** Ends the selection if one of these cells is selected. Call it before the cells are emptied. */
  unselect(grids: readonly GameBoardGrid[]): void {
    const { board } = this;
    if (!grids.some((grid) => grid.equalTo(board.selection.grid))) return;
    board.selection.reset();
    board.layers.touch.ignoreDoubleClick();
  }

  /** Animates items that have already been removed from the board or the warehouse. */
  async showTaken(takenItems: readonly TakenItem[]): Promise<void> {
    const { board } = this;
    const grids = takenItems.flatMap(({ grid }) => grid ?? []);
    const vectors = grids.map(({ vector }) => vector);
    const startPositions = new Map(grids.map((grid) => [grid, this.getStartAndEndDrag(grid)]));
    board.refreshGridItems(...vectors);
    board.refreshGridDisplay(...vectors);
    this.refreshTasks();
    const warehousePosition = Entry.getController('WareHouseViewController')?.entryWorldPosition ?? ZERO;
    const start = board.convertWorldPositionToLocal(warehousePosition);
    const animations = takenItems.map(({ item, grid, neededItem }) =>
      board.puts.animateCopy(item, (grid && startPositions.get(grid)) ?? start, neededItem.position),
    );
    await Promise.all(animations);
    if (!grids.length) return;
    board.onGridChange(GridChangeSource.TAKE);
    board.productions.tryAutoProduceAtGrids(...grids);
  }

  /** Returns where the animation of a taken item starts. If the item is being dragged, ends the drag. */
  private getStartAndEndDrag(grid: GameBoardGrid): GameBoardGrid | Point {
    const { animation } = this.board.layers;
    const dragPosition =
      animation.isBoardGridItemDragging(grid) && animation.dragItemAnimation?.animatingItemView.node?.position;
    if (!dragPosition) return grid;
    animation.destroyDragItemViewAnimation();
    return dragPosition;
  }

  /**
   * Animates copies of stored items from the warehouse's button to their orders. The items must still be in the
   * warehouse.
   */
  async flyWareItemToPos(requests: readonly TakeRequest[]): Promise<void> {
    const { board } = this;
    const warehouse = Entry.getController('WareHouseViewController');
    if (!warehouse) return;
    const warehousePosition = board.convertWorldPositionToLocal(warehouse.entryWorldPosition);
    const animations = requests.map(({ itemId, position }) => {
      const item = warehouse.getItemById(itemId)?.itemData;
      return item && board.puts.animateCopy(item, warehousePosition, position);
    });
    await Promise.all(animations);
  }

  takeLineItemsFromBoard(lines: readonly string[], to: Point): Promise<unknown> | undefined {
    const grids = gridsWithLines(this.board.gameBoard, lines);
    if (grids.length === 0) return Promise.resolve();
    const animation = this.flyGridToPos(
      grids.map(({ vector }) => ({ vector, position: to })),
      grids,
    );
    this.refreshTasks();
    return animation;
  }

  /**
   * Returns the first ready order that needs this item. undefined for producers, so that a double tap can't hand them
   * in.
   */
  gridRelativeTask(grid: GameBoardGrid): BoardOrder | undefined {
    const { item } = grid;
    if (!item?.itemConfig || !item.taskNeed || isProduceItemType(item.itemConfig.isCreator)) return undefined;
    const { id } = item.itemConfig;
    return getOrderManager()
      ?.getAllDoingTasks(this.board.boardData.boardType)
      .find((order) => order.checkTaskComplete() && order.isTaskNeedItem(id));
  }

  canSubmitToTask(grid: GameBoardGrid): boolean {
    return this.gridRelativeTask(grid) !== undefined;
  }

  onDoubleClick(first: Point, second: Point): void {
    const { board } = this;
    const grid = board.gameBoard.touchTest(first);
    if (!grid?.isItemValid || !grid.equalTo(board.gameBoard.touchTest(second))) return;
    const order = this.gridRelativeTask(grid);
    if (!order || !board.boardPage?.completeTask?.(order)) board.selection.select(grid);
  }

  private getUsableGrids(): GameBoardGrid[] {
    return this.board.gameBoard.boardGrids.filter((grid) => grid.isItemValid && !grid.item?.isFrozen);
  }

  /**
   * Returns the cells with these items, except for covered ones. Items with a mark that orders should avoid come last.
   */
  private findGridsWithItems(ids: readonly string[]): GameBoardGrid[] {
    const grids = this.getUsableGrids().filter(({ item }) => ids.includes(item?.itemId ?? ''));
    const last = ({ item }: GameBoardGrid) => Number(item !== undefined && isAvoidedByOrders(item));
    return grids.sort((a, b) => last(a) - last(b));
  }

  /** Finds a different cell for each request. Requests without a suitable cell are left out. */
  private assignGrids(requests: readonly TakeRequest[]): TakePair[] {
    const preferred = requests.find(({ grid }) => grid)?.grid ?? this.board.selection.grid;
    const grids = this.findGridsWithItems(requests.map(({ itemId }) => itemId));
    if (preferred) grids.sort((a, b) => Number(b.equalTo(preferred)) - Number(a.equalTo(preferred)));
    return requests.flatMap(({ itemId, position }) => {
      const index = grids.findIndex(({ item }) => item?.itemId === itemId);
      const [grid] = index < 0 ? [] : grids.splice(index, 1);
      return grid ? [{ vector: grid.vector, position }] : [];
    });
  }
}

/** Updates which items of the order are available. Returns true if something has changed. */
function updateCompletion(order: BoardOrder, available: string[]): boolean {
  let changed = false;
  for (const taskItem of order.taskItems) {
    const index = available.indexOf(taskItem.goodId);
    if (index >= 0) available.splice(index, 1);
    changed ||= taskItem.isComplete !== index >= 0;
    taskItem.isComplete = index >= 0;
  }
  return changed;
}
