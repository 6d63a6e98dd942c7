/*
 * Puts the order bar on a headless stage next to a one-row board, so that tests can check orders
 * without the full board view. `OrderBarStage.open` prepares the tables and prefabs, creates the
 * orders, binds the bar to its node and connects it to a `TestOrderBoard`. Both classes work on
 * the save of `PlayerManager`, so the player must exist before the board is filled. After a test
 * changes items, `updateOrderItems` has to run again to bring the marks on the orders up to date.
 */
import type { MainTaskModel } from '#config/generated/models';
import orderWindow from '#content/prefabs/gameassets/-views/order/board_order_view';
import cellTemplate from '#content/prefabs/gameassets/-views/task-3/prefabs/task_bottom';
import slotTemplate from '#content/prefabs/gameassets/-views/task-3/prefabs/task_item_bg';
import rewardTemplate from '#content/prefabs/gameassets/-views/task-3/prefabs/task_reward_icon';
import barTemplate from '#content/prefabs/gameassets/-views/task-3/task_view';
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TaskView } from '#tasks/bar/TaskView';
import '#board/data/UserBoardDataModel';
import type { BaseBoardData } from '#board/data/BaseBoardData';
import { MainBoardData } from '#board/data/MainBoardData';
import type { GameBoard } from '#board/grid/GameBoard';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ItemFactory } from '#board/items/ItemFactory';
import { BoardController } from '#board/registry/BoardController';
import type { TakenItem } from '#board/screen/BoardOrders';
import type { OrderBoard } from '#tasks/handin/OrderBoard';
import type { BaseTask } from '#tasks/orders/BaseTask';
import type { TaskManager } from '#tasks/TaskManager';
import { orderRows, stageWithOrders } from './orderStage';
import type { Stage } from './Stage';

const VIEWS = 'gameassets/-views';
export const CELL = `${VIEWS}/task-3/prefabs/task_bottom`;

/**
 * The main board of the save without its view, for tests of orders. `showTaken` resolves after 0.3 s, like an
 * animation.
 */
export class TestOrderBoard implements OrderBoard {
  selectBoardGrid: GameBoardGrid | undefined;
  /**
   * Collects the ids from every `showTaken` call, in order, for tests to check.
   */
  readonly takenItemIds: string[] = [];

  constructor(items: readonly string[]) {
    // Makes one row exactly as wide as the list, so the item at list index 2 lies at x = 2.
    // Without a save there are no grids and nothing is placed.
    this.model?.initBoardGrids({ width: items.length, height: 1 });
    items.forEach((itemId, index) => {
      this.put(index, itemId);
    });
  }

  /** Ids of the items on the board. */
  get items(): string[] {
    return this.grids.flatMap(({ item }) => item?.itemId ?? []);
  }

  put(index: number, itemId: string | undefined): void {
    const grid = this.grids[index];
    // An undefined or empty id clears the grid, and an index outside the row is ignored.
    if (grid) grid.item = itemId ? ItemFactory.createItem(itemId) : undefined;
  }

  getLegalItemsByInfo(...orderItems: readonly { itemId: string }[]) {
    // Returns every grid whose item has a requested id, regardless of amounts: asking for one "a"
    // with two on the board gives both grids.
    return {
      validGrids: this.grids.filter(({ item }) => orderItems.some(({ itemId }) => itemId === item?.itemId)),
      takeInfos: [],
    };
  }

  get boardData(): BaseBoardData {
    return PlayerManager.instance?.userData.boardData?.boardData ?? new MainBoardData();
  }

  toWorld(point: Point): Point {
    return point;
  }

  unselect(): void {}

  async showTaken(takenItems: readonly TakenItem[]): Promise<void> {
    // Noted before the wait, so tests can see the ids while the promise is still pending.
    this.takenItemIds.push(...takenItems.flatMap(({ item }) => item.itemId ?? []));
    // The scheduler advances with engine frames, so the caller must run frames on the stage while
    // this is pending. Awaiting it alone would hang.
    await new Promise<void>((resolve) => engine.scheduler.once(0.3, () => resolve()));
  }

  takeLineItemsFromBoard(): undefined {}

  indexForGrid({ vector }: GameBoardGrid): number {
    // With a single row, x is already the index.
    return vector.x;
  }

  private get model(): GameBoard | undefined {
    return PlayerManager.instance?.userData.boardData?.gameBoard;
  }

  private get grids(): readonly GameBoardGrid[] {
    return this.model?.boardGrids ?? [];
  }
}

/** Shows the order bar for a board with the given items, for tests. */
export class OrderBarStage {
  private constructor(
    readonly stage: Stage,
    readonly orders: TaskManager,
    readonly board: TestOrderBoard,
    readonly bar: TaskView,
  ) {}

  static async open(
    rows: readonly Partial<MainTaskModel>[],
    items: readonly string[],
    packs: Readonly<Record<string, number>> = {},
  ): Promise<OrderBarStage> {
    // `packs` is spread last, so an entry with the same key replaces the default one.
    const { stage, orders } = stageWithOrders({ 30044: 30, ...packs });
    // The small prefabs come before the bar, because a prefab is linked to those registered
    // earlier.
    stage.prefab(`${VIEWS}/task-3/prefabs/task_item_bg`, slotTemplate);
    stage.prefab(`${VIEWS}/task-3/prefabs/task_reward_icon`, rewardTemplate);
    stage.prefab(CELL, cellTemplate);
    stage.prefab(`${VIEWS}/task-3/task_view`, barTemplate);
    stage.prefab(`${VIEWS}/order/board_order_view`, orderWindow);
    orderRows(rows);
    orders.initTasks();
    // The prefab is already registered, so this resolves without running a frame.
    const template = await stage.entry.getManager(AssetsManager)?.loadPrefabAsync(`${VIEWS}/task-3/task_view`);
    if (!template) throw new Error('There is no template for the bar.');
    // The board writes its items into the save here, so this must follow `stageWithOrders`.
    const barStage = new OrderBarStage(stage, orders, new TestOrderBoard(items), new TaskView());
    const node = instantiate(template);
    engine.root.addChild(node);
    barStage.bar.bindNode(node);
    // Connected before `onOpen`, so the bar has its board from the moment it opens.
    barStage.bar.gameBoardView = barStage.board;
    BoardController.enterBoard(BoardType.MAIN);
    barStage.bar.onOpen();
    barStage.updateOrderItems();
    await stage.seconds(1);
    return barStage;
  }

  get stars(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.Star) ?? 0;
  }

  get orderIds(): string[] {
    return this.orders.getAllDoingTasks(BoardType.MAIN).map(({ taskId }) => taskId);
  }

  order(taskId: string): BaseTask {
    const found = this.orders.getAllDoingTasks(BoardType.MAIN).find((task) => task.taskId === taskId);
    if (!found) throw new Error(`Order ${taskId} is not on the bar.`);
    return found;
  }

  /** Marks the order items that the player has on the board or in the warehouse. */
  updateOrderItems(): void {
    const slots = PlayerManager.instance?.userData.unclaimedData.wareHouseDatas ?? [];
    const owned = [...this.board.items, ...slots.flatMap((slot) => slot.itemData?.itemId ?? [])];
    for (const task of this.orders.getAllDoingTasks(BoardType.MAIN)) {
      // Each order starts from a fresh copy, so orders do not compete for items, but one item
      // cannot fill two places in the same order. With one "a" owned, an order for two has its
      // first marked complete and its second not, while another order for one "a" is still
      // complete.
      const unusedItems = [...owned];
      for (const item of task.taskItems) {
        const index = unusedItems.indexOf(item.goodId);
        item.isComplete = index >= 0;
        if (index >= 0) unusedItems.splice(index, 1);
      }
    }
    // Runs after all marks are set, so the view is updated from finished data.
    this.orders.updateTaskView(true, BoardType.MAIN);
  }
}
