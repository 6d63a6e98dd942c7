import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { type Tween, tween } from '#engine/Tween';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';
import type { TaskHandler } from '../handlers/TaskHandler';
import type { BaseTask } from '../orders/BaseTask';
import { TaskAnimType } from '../TaskInterface';
import type { TaskManager } from '../TaskManager';
import { bandWidth, orderWidth, slotCenters } from './cellSize';
import { type CatIcon, type CatSpine, type CatTime, mayHaveCat, starLevelOf } from './fortunateCat';
import { TaskCompleteBtn } from './TaskCompleteBtn';
import { TaskItembg } from './TaskItembg';
import { TaskItemIcon } from './TaskItemIcon';

/**
 * The cell of one order on the order bar. Features extend this class for their own orders. The bar reuses a cell for
 * other orders.
 */
export abstract class BaseTaskBottom extends ChildView {
  /** Position among the orders on the bar, from 0. */
  index = 0;
  boardType = BoardType.MAIN;
  task: BaseTask | undefined;
  /** x position of the cell on the strip. If the cell is moving, the position at which it will stop. */
  restX = 0;
  /** Height of the order bar. */
  heightAboveFoot = 0;
  /** True while the order is being handed in, or waits until another one is handed in. */
  isAnimating = false;
  completeBtn: TaskCompleteBtn | undefined;
  /** Set by the bar. Called by the cell to exchange its order for another one. */
  onRefreshClick: ((order?: BaseTask) => void) | undefined;
  /** Set by the bar. Called by the cell when the time of its order is over. */
  onTimeoutHandler: ((order?: BaseTask) => void) | undefined;
  /** Set by the bar. Called by the cell when the player starts a cup again. */
  restartCall: (() => void) | undefined;
  /** The fortunate cat has three parts. They are undefined if this cell shows no cat. */
  fortunateCatTaskIcon: CatIcon | undefined;
  fortunateCatTaskSpine: CatSpine | undefined;
  fortunateCatTaskText: CatTime | undefined;
  /** One slot for each item that the order needs. Unused slots are hidden and reused for the next order. */
  readonly taskItemBgs: TaskItembg[] = [];
  readonly taskItemIcons: TaskItemIcon[] = [];

  override onInit(): void {
    const button = this.getNodeWithName('task_complete_btn');
    if (!button) return;
    this.completeBtn = new TaskCompleteBtn(this);
    this.completeBtn.bindNode(button);
  }

  get taskManager(): TaskManager | undefined {
    return Entry.getManager('TaskManager');
  }

  get taskHandler(): TaskHandler | undefined {
    return this.task && this.taskManager?.getTaskHandler(this.task.taskType);
  }

  /**
   * True if the cell stays on the bar when its order is completed, and shows the next order of the same kind. Timed
   * orders use this.
   */
  get staysForNextOrder(): boolean {
    return false;
  }

  /** Parent node of the slots. */
  get taskTop(): Node | undefined {
    return this.getNodeWithName('task_top');
  }

  get isReady(): boolean {
    return this.task?.isReady ?? false;
  }

  /** Adapts the cell to the height of the order bar. */
  setHeightAboveFoot(height: number): void {
    this.heightAboveFoot = height;
    this.resize(this.boundNode.width);
  }

  setTask(task: BaseTask): void {
    this.task = task;
    this.isAnimating = false;
    this.updateItems();
    this.fortunateCatTaskIcon?.updateView(this.getStarLevel());
    this.updateView();
  }

  /** Updates the button that hands in the order. Also updates the rest of the cell, unless `isAnimating` is true. */
  updateView(): void {
    if (this.completeBtn) {
      this.completeBtn.task = this.task;
      this.completeBtn.updateVisible(!this.isAnimating && this.isReady);
    }
    if (!this.isAnimating) this.updateState();
  }

  protected updateState(): void {
    this.task?.taskItems.forEach((item, k) => {
      this.taskItemBgs[k]?.setItemComplete(item.isComplete);
    });
    this.updateSaleTags();
  }

  /**
   * Called with the completed order if `staysForNextOrder` is true. `this.task` is already the next order, if there is
   * one.
   */
  onTaskComplete(_task: BaseTask): void {}

  updateSaleTags(): void {
    if (this.isAnimating) return;
    this.task?.taskItems.forEach((item, k) => {
      this.taskItemBgs[k]?.setItemSaleStatus(item);
    });
  }

  /** True if the fortunate cat can be shown on this cell. */
  canOpenZcm(): boolean {
    return this.task !== undefined && mayHaveCat(this.task);
  }

  getStarLevel(): number {
    return starLevelOf(this.task);
  }

  /** Hides the tip of the fortunate cat. Called when the player touches the screen. */
  handleScreenTouch(): void {
    this.fortunateCatTaskIcon?.hideTips();
  }

  get catParent(): Node {
    return this.getNodeWithName('cat_place') ?? this.boundNode;
  }

  clearFortunateCat(): void {
    for (const part of [this.fortunateCatTaskIcon, this.fortunateCatTaskSpine, this.fortunateCatTaskText]) {
      part?.destroy();
    }
    this.fortunateCatTaskIcon = undefined;
    this.fortunateCatTaskSpine = undefined;
    this.fortunateCatTaskText = undefined;
  }

  /** Removes the cell from the bar, which can reuse it for another order. */
  freeSelf(): void {
    this.task = undefined;
    this.stopAnim();
    this.clearFortunateCat();
    this.boundNode.removeFromParent();
  }

  stopAnim(): void {
    engine.tweens.stopAllByTarget(this.boundNode);
    this.boundNode.scale = 1;
    this.completeBtn?.stopAnim();
    for (const icon of this.taskItemIcons) if (icon.isValid()) icon.setNormalView();
  }

  initAnimState(type: TaskAnimType, x: number): void {
    if (type !== TaskAnimType.SHOW) return;
    this.boundNode.x = x;
    this.boundNode.scale = 0.2;
  }

  /** `x` is the position at which the cell appears, or to which it moves. `HIDE` ignores `x`. */
  playAnim(type: TaskAnimType, x: number, done?: () => void): void {
    engine.tweens.stopAllByTarget(this.boundNode);
    this.initAnimState(type, x);
    this.createTween(type, x)
      .call(() => done?.())
      .start();
  }

  /** Fills one slot for each needed item. */
  protected updateItems(): void {
    const { taskTop: band, task } = this;
    if (!band || !task) return;
    const items = task.taskItems;
    band.width = bandWidth(items.length);
    this.resize(orderWidth(items.length));
    const centers = slotCenters(items.length, band.width);
    items.forEach((item, k) => {
      const slot = this.slotAt(k, band);
      const icon = this.taskItemIcons[k];
      if (!slot || !icon) return;
      slot.boundNode.active = true;
      slot.boundNode.x = centers[k] ?? 0;
      icon.itemId = item.goodId;
      icon.updateView();
    });
    for (const slot of this.taskItemBgs.slice(items.length)) slot.hide();
  }

  /** Sets the width of the cell. Subclasses also adapt its parts. */
  protected resize(width: number): void {
    this.boundNode.width = width;
  }

  private slotAt(k: number, band: Node): TaskItembg | undefined {
    const existingSlot = this.taskItemBgs[k];
    const prefab = this.getPrefabWithName('task_item_bg');
    if (existingSlot || !prefab) return existingSlot;
    const slot = new TaskItembg(this);
    slot.bindNode(this.part(prefab, band));
    const icon = new TaskItemIcon(this);
    const content = slot.boundNode.child('content');
    if (!content) throw new Error('The slot of an order has no "content" for its picture.');
    icon.bindNode(content);
    this.taskItemBgs[k] = slot;
    this.taskItemIcons[k] = icon;
    return slot;
  }

  protected part(prefab: Prefab, parent: Node): Node {
    const node = instantiate(prefab);
    parent.addChild(node);
    return node;
  }

  private createTween(type: TaskAnimType, x: number): Tween<Node> {
    const move = tween(this.boundNode);
    if (type === TaskAnimType.HIDE) return move.to(0.2, { scale: 0 }, { easing: 'quadIn' });
    if (type === TaskAnimType.SHOW) return move.to(0.2, { scale: 1 }, { easing: 'backOut' });
    return move.to(0.5, { x, scale: 1 }, { easing: 'sineOut' });
  }
}
