import { UnclaimedItemButton } from '#board/received/UnclaimedItemButton';
import { BoardController } from '#board/registry/BoardController';
import { startGuide } from '#common/guides';
import { UpdateUnclaimedDisplayItem } from '#common/rewards/unclaimedChanged';
import { TaskState } from '#data/enums/TaskState';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { inspection } from '#engine/inspection';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { FrameworkEvent } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { ChildView } from '#framework/views/ChildView';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import type { TaskBottom } from '../cells/TaskBottom';
import { animateRewards } from '../handin/animateRewards';
import { completeOrder } from '../handin/completeOrder';
import { HandIn } from '../handin/HandIn';
import type { OrderBoard } from '../handin/OrderBoard';
import { SmartTaskHandler } from '../handlers/SmartTaskHandler';
import { orderBarOpened } from '../orderMoments';
import type { BaseTask } from '../orders/BaseTask';
import { TaskEvent, type TaskViewUpdate } from '../TaskInterface';
import type { TaskManager } from '../TaskManager';
import type { Bar } from './Bar';
import { BarScroll } from './BarScroll';
import { FortunateCats } from './FortunateCats';
import {
  acceptNewOrders,
  KINDS_CHECKED_REGULARLY,
  KINDS_OFFERED_AT_OPENING,
  KINDS_UNLOCKED_BY_PROGRESS,
} from './newOrders';
import { OrderBarPositions } from './OrderBarPositions';
import { OrderCells } from './OrderCells';
import { placeCells } from './placeCells';
import { RecentLayout } from './RecentLayout';
import { RunSettlement } from './RunSettlement';
import { rainbowChanged } from './rainbowChanged';
import { restartCup } from './restartCup';
import type { TrailingCell } from './SideCell';
import { SideCells } from './SideCells';
import { timedEventOf, timedOrdersOf } from './timedOrders';

const STARS = [ResourceType.Star, ResourceType.CupStar];
const PASS_JOINED = 'com.game.activity.passcard.participate';
/** Seconds until the cells have reached their positions. */
const ARRANGE_SECONDS = 0.55;

/**
 * The order bar above a board. It shows buttons and entrances, then the orders, then the piggy bank and the daily
 * tasks. Set `boardType` before the node is bound, and `gameBoardView` afterwards.
 */
@registerClass('TaskView')
export class TaskView extends OrderBarPositions implements Bar {
  /** The order bar of the board that the player opened last. */
  static instantiate: TaskView | undefined;
  private static requestedEntrance = '';

  boardType = BoardType.MAIN;
  gameBoardView: OrderBoard | undefined;
  protected readonly cells = new OrderCells(this);
  protected readonly side = new SideCells(this);
  private readonly recentLayout = new RecentLayout(this, this.cells);
  private readonly scroll = new BarScroll(this, this.cells, () => this.scrollView);
  private readonly cats = new FortunateCats(this, this.cells);
  private readonly handIn = new HandIn(this);
  private readonly settlement = new RunSettlement(this, this.side);
  private arrangedTimer = 0;
  /** Value of `currentContent` when the cells were last arranged. */
  private arrangedContent: readonly unknown[] = [];

  /** Shows the entrance of an event now, or when the order bar opens. `entrance` is the name of its class. */
  static requestScrollTo(entrance: string): void {
    const bar = TaskView.instantiate;
    TaskView.requestedEntrance = entrance;
    // If the bar is hidden, it scrolls to the entrance when it opens.
    if (bar?.isActive() && bar.entranceMap.has(entrance)) void bar.scrollToStart();
  }

  override onInit(): void {
    this.scrollView?.node.on(ScrollEvent.Scrolling, this.onScroll, this);
    if (this.scrollView) this.recentLayout.watchScroll(this.scrollView);
    this.scroll.start();
    this.magicView = this.side.bindFromTemplate('MagicView', this.getNodeWithName('magic_view'));
    this.unclaimedBtn = this.side.bindFromTemplate(UnclaimedItemButton, this.getNodeWithName('unclaimed_item_btn'));
    this.registerListener();
    this.arrange(false);
    for (const { types, intervalSeconds } of KINDS_CHECKED_REGULARLY)
      this.loopCall(intervalSeconds, intervalSeconds, () => this.updateRegularly(types));
  }

  override onDestroy(): void {
    this.cats.release();
    if (TaskView.instantiate === this) TaskView.instantiate = undefined;
  }

  /** Called when the player comes to the board. */
  override onOpen(): void {
    TaskView.instantiate = this;
    this.manager?.onEnterTaskView(this.boardType);
    this.checkNewTasks(KINDS_OFFERED_AT_OPENING);
    this.tryStartSmartTaskCountdown();
    for (const cell of this.side.leading) cell.tryStartPrepareCountdown?.();
    orderBarOpened.emit(this.boardType);
    void this.scrollToStart();
    this.settlement.check();
  }

  get strip(): Node {
    const { content } = this.scrollView ?? {};
    if (!content) throw new Error('The order bar has no strip: "scrollview" or its content is missing.');
    return content;
  }

  get cellCenterHeight(): number {
    return this.getNodeWithName('magic_view')?.y ?? 0;
  }

  /** Height of the order bar. Customers are larger on a higher bar. */
  set availableHeight(height: number) {
    for (const node of [this.scrollView?.node, this.scrollView?.view]) if (node) node.height = height;
    this.cells.heightAboveFoot = height;
    this.arrange(false);
    // Scrolls again, because the offset depends on the width of the screen.
    void this.scroll.scrollToCustomers();
  }

  get trailing(): readonly TrailingCell[] {
    return this.side.trailing;
  }

  get isCompleting(): boolean {
    return this.handIn.isCompleting;
  }

  /** Hands in an order. Returns false if the order cannot be handed in, or must wait for another one. */
  completeTask(order: BaseTask): boolean {
    return this.handIn.start(order);
  }

  noviceCompleteFirstTask(): void {
    const first = this.firstCell?.task;
    if (first) this.completeTask(first);
  }

  /** Starts a round of the main board's timed orders. */
  openWorkshopTask(): void {
    timedEventOf(BoardType.MAIN)?.tryOpenTask();
  }

  cellOf(order: BaseTask): BaseTaskBottom | undefined {
    return this.cells.cellOf(order);
  }

  srollToLeft(): Promise<void> {
    return this.scroll.scrollToLeft();
  }

  /** Scrolls to a cell if it is on the bar. */
  async showCell(cell: ChildView | undefined): Promise<void> {
    const cells: readonly ChildView[] = [...this.side.visibleCells, ...this.trailing, ...this.cells.inOrder];
    if (cell && cells.includes(cell)) await this.scroll.scrollToCell(cell);
  }

  checkCollectItems(): void {
    restartCup(this, this.cells.orders, this.unclaimedBtn);
  }

  exchange(order: BaseTask): void {
    this.manager?.getTaskHandler(order.taskType)?.exchange(order, this);
  }

  /**
   * Tells the handler that the time of an order is over. Waits for the next frame, because cells can call this while
   * the bar arranges them.
   */
  expire(order: BaseTask): void {
    this.nextFrameCall(() => {
      if (this.isAccepted(order)) this.manager?.getTaskHandler(order.taskType)?.expire(order, this);
    });
  }

  replaceOrder(order: BaseTask): boolean {
    const { manager } = this;
    if (!manager || !this.isAccepted(order) || this.cellOf(order)?.isAnimating) return false;
    completeOrder(order, manager, this.boardType);
    this.arrange(true);
    this.dispatchNewOrders();
    PlayerManager.sync();
    return true;
  }

  /**
   * Accepts new orders of these kinds and shows them. If `isBackgroundCheck` is true, the player is not disturbed:
   * orders that can be handed in are not withdrawn, and the bar does not scroll.
   */
  checkNewTasks(types: readonly TaskType[], isBackgroundCheck = false): void {
    const previousOrders = this.cells.orders;
    const newOrders = this.manager ? acceptNewOrders(this.manager, this.boardType, types, isBackgroundCheck) : [];
    if (isBackgroundCheck && hasSame(this.currentContent, this.arrangedContent)) {
      // The bar still shows the same orders and entrances, so the cells keep their positions. `waitUntilArranged()` is
      // needed to start a tutorial that is due.
      this.cells.refresh();
      this.waitUntilArranged();
    } else this.arrange(true);
    // The board must also be updated if a handler has created new objects for the same orders.
    if (!hasSame(this.cells.orders, previousOrders)) this.dispatchNewOrders();
    if (newOrders.length && !isBackgroundCheck) void this.scroll.scrollToCustomers();
  }

  /** Updates the cells and their positions. While an order is handed in, only the content of the cells changes. */
  arrange(animated: boolean): void {
    if (!this.isValid()) return;
    if (!this.isCompleting) this.placeAll(animated);
    this.cells.refresh();
    const hasReadyOrder = this.cells.inOrder.some((cell) => cell.isReady);
    for (const cell of this.side.leading) cell.setAnimationPaused?.(hasReadyOrder);
  }

  /** Called when the prefab of an order cell has loaded. */
  onCellsLoaded(): void {
    this.arrange(true);
    this.checkCollectItems();
    void this.scroll.scrollToCustomers();
  }

  async animateToReceivedItems(cell: TaskBottom): Promise<void> {
    await animateRewards(cell, this.strip, (itemId) => {
      const mainBoardButton = this.boardType === BoardType.MAIN ? undefined : this.side.boardSwitchCell;
      // Items of the main board move to the button that leads to the main board, because they are stored there.
      if (!mainBoardButton || this.unclaimedBtn?.hasItem(itemId)) return this.getUnclaimedBtnWorldPos();
      void this.showCell(mainBoardButton);
      return mainBoardButton.boundNode.worldPosition;
    });
  }

  onHandInCancelled(): void {
    this.arrange(true);
  }

  onCompleted(order: BaseTask): void {
    if (!this.isValid()) return;
    this.cells.finishOrder(order, this.manager?.getTaskHandler(order.taskType)?.getDoingTasks() ?? []);
    this.arrange(true);
    this.dispatchNewOrders();
  }

  private async scrollToStart(): Promise<void> {
    await this.side.refresh();
    const entrance = this.entranceMap.get(TaskView.requestedEntrance);
    TaskView.requestedEntrance = '';
    if (entrance) await this.showCell(entrance);
    else await this.scroll.scrollToCustomers();
  }

  private get isInFront(): boolean {
    return this.isActive() && BoardController.curBoardType === this.boardType;
  }

  private get manager(): TaskManager | undefined {
    return Entry.getManager('TaskManager');
  }

  private get scrollView(): ScrollView | undefined {
    return this.getComponentWithName('scrollview', ScrollView);
  }

  /** All orders, and the cells before them that need space. */
  private get currentContent(): readonly unknown[] {
    return [...this.side.visibleCells, ...(this.manager?.getSortAllDoingTasks(this.boardType) ?? [])];
  }

  private placeAll(animated: boolean): void {
    this.arrangedContent = this.currentContent;
    this.cells.assignOrders(this.manager?.getSortAllDoingTasks(this.boardType) ?? []);
    const leading = this.side.visibleCells;
    const { trailing } = this.side;
    const widths = (views: readonly { readonly width: number }[]) => views.map((view) => view.width);
    const windowWidth = this.scrollView?.node.width;
    const noOrdersNode = this.cells.orders.length ? undefined : this.getNodeWithName('task_no_tasks');
    const positions = placeCells(
      widths(leading),
      widths(noOrdersNode ? [noOrdersNode] : this.cells.inOrder),
      widths(trailing),
      windowWidth,
    );
    this.strip.width = positions.width;
    leading.forEach((cell, index) => {
      cell.boundNode.x = positions.leading[index] ?? 0;
      cell.layoutView?.();
    });
    if (animated) this.recentLayout.saveLayout();
    const hasNewCells = this.cells.moveCells(positions.orders, animated);
    if (hasNewCells && this.isInFront) playSound(AudioPath.SFX_BLOCKERTREATBOX);
    trailing.forEach((cell, index) => {
      if (cell.isAnimating) return;
      const x = positions.trailing[index] ?? 0;
      cell.resetOrgPos(x);
      if (animated) cell.moveTo(x);
      else cell.boundNode.x = x;
    });
    if (noOrdersNode) noOrdersNode.x = positions.orders[0] ?? 0;
    this.setNodeActive('task_no_tasks', noOrdersNode !== undefined);
    this.cats.update();
    this.cull();
    this.waitUntilArranged();
  }

  private onScroll(): void {
    for (const cell of this.trailing) cell.onScroll?.();
    this.cull();
  }

  /** Hides orders and entrances that are outside of the visible part of the bar. */
  private cull(): void {
    const { scrollView } = this;
    if (!scrollView) return;
    const left = scrollView.offset.x;
    this.cells.cull(left, left + (scrollView.view?.width ?? 0));
    const visibleArea = scrollView.node.worldBounds;
    this.side.cull((cell) => cell.getViewRect().intersects(visibleArea));
  }

  private waitUntilArranged(): void {
    this.timerManager?.cancel(this.arrangedTimer);
    this.arrangedTimer = this.delayCall(ARRANGE_SECONDS, () => {
      this.cull();
      if (this.isActive()) this.startGuides();
    });
  }

  /** Starts only the first tutorial that is due. */
  private startGuides(): void {
    if (startGuide('checkFirstTaskGuide')) return;
    if (startGuide('checkChefGuide')) return;
    const hasCat = this.cells.inOrder.some(({ task }) => task?.taskType === TaskType.PetLimitTask);
    if (hasCat) startGuide('checkPetTaskGuide');
  }

  /**
   * Called regularly, because some orders appear or end after a certain time. Does nothing unless the player is on this
   * board.
   */
  private updateRegularly(types: readonly TaskType[]): void {
    if (!this.isInFront || this.isCompleting) return;
    this.checkNewTasks(types, true);
    void this.side.refresh();
    this.settlement.check();
  }

  /** True if the order is accepted. False for an old object that its handler has replaced. */
  private isAccepted(order: BaseTask): boolean {
    const { taskId, taskType, taskState } = order;
    return taskState === TaskState.DoTasking && this.manager?.getTaskById(taskId, taskType) === order;
  }

  /** Makes the board update which items the orders need. */
  private dispatchNewOrders(): void {
    this.eventManager?.dispatchEvent(TaskEvent.AddTaskItem, this.boardType);
  }

  private tryStartSmartTaskCountdown(): void {
    const smartHandler = this.manager?.getTaskHandler(TaskType.SmartTask);
    if (smartHandler instanceof SmartTaskHandler) smartHandler.tryStartTaskCountdown();
  }

  private onUpdateTaskView({ hasNewCompleteTask, boardType }: TaskViewUpdate): void {
    if (boardType !== undefined && boardType !== this.boardType) return;
    this.tryStartSmartTaskCountdown();
    this.arrange(true);
    // Scrolls, because an order that has become ready can have moved forward on the bar.
    if (hasNewCompleteTask && !this.isCompleting) void this.scroll.scrollToCustomers();
  }

  private registerListener(): void {
    const rearrange = () => this.arrange(true);
    const updateEventCells = () => {
      this.checkNewTasks([TaskType.RosePassTask]);
      void this.side.refresh();
    };
    const onLoopTask = (boards: readonly BoardType[]) => {
      const type = timedOrdersOf(this.boardType)?.taskType;
      if (!boards.includes(this.boardType)) return;
      timedEventOf(this.boardType)?.checkTaskTimeout();
      if (type !== undefined) this.checkNewTasks([type]);
      void this.side.refresh();
      this.settlement.check();
    };
    const unlock = () => this.checkNewTasks(KINDS_UNLOCKED_BY_PROGRESS);
    this.addEventListener(TaskEvent.UpdateTaskView, (update) => this.onUpdateTaskView(update));
    this.addEventListener(TaskEvent.UpdateTaskSaleTag, () => {
      for (const cell of this.cells.all) cell.updateSaleTags();
    });
    this.addEventListener(FrameworkEvent.HideView, () => this.settlement.check());
    this.addEventListener(EventName.SKY_RAINBOW_STATUS_CHANGE, () => {
      if (BoardController.curBoardType === this.boardType) rainbowChanged.emit(this);
    });
    this.addEventListener(EventName.CHANGE_BOARD_NPC, () => this.cells.updateCustomers());
    this.addEventListener(PASS_JOINED, updateEventCells);
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, updateEventCells);
    this.addEventListener(EventName.REFRESH_TASK_TEMP_VIEW, updateEventCells);
    this.addEventListener(EventName.FIREFLY_MATCH_VALID, updateEventCells);
    this.addEventListener(EventName.BANK_PROGRESS_UPDATE, updateEventCells);
    this.addEventListener(EventName.LOOP_TASK_OPEN, onLoopTask);
    this.addEventListener(EventName.LOOP_TASK_LOAD, onLoopTask);
    this.addEventListener(EventName.ENTRUST_START, () => this.checkNewTasks([TaskType.EntrustTask]));
    this.addEventListener(EventName.UP_FORTUNATE_CAT, () => this.cats.update());
    this.addEventListener(EventName.PASS_CARD_UP_LEVEL, () => {
      this.checkNewTasks([TaskType.MainCardTask]);
      // A higher pass level can unlock an accepted order. The board must then check whether the player already has the
      // needed items.
      this.dispatchNewOrders();
    });
    this.addEventListener(EventName.UP_LEVEL, unlock);
    this.addEventListener(EventName.NEW_MERGE_ITEM, unlock);
    this.addEventListener(EventName.USER_DATA_UPDATE, rearrange);
    this.addEventListener(UpdateUnclaimedDisplayItem, rearrange);
    this.addEventListener(EventName.UP_RES, ({ resourceType }) => {
      if (STARS.includes(resourceType)) rearrange();
    });
  }
}

const hasSame = <T>(some: readonly T[], others: readonly T[]): boolean =>
  some.length === others.length && some.every((each) => others.includes(each));

inspection.busyWhile(() => TaskView.instantiate?.isCompleting ?? false);
