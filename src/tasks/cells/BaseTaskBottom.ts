import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { type Tween, tween } from '#engine/Tween';
import { BoardType } from '#framework/BoardType';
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
 * The cell of one order on the bar: one node that moves, hides and is reused as a whole. The bar gives it an order and
 * a place; cells of live events extend it.
 */
export abstract class BaseTaskBottom extends ChildView {
  /** Place among the shown orders. */
  index = 0;
  boardType = BoardType.MAIN;
  task: BaseTask | undefined;
  /** Where the cell stands, or is going to. */
  restX = 0;
  /** Above the foot of the bar. */
  heightAboveFoot = 0;
  /** From the press of the complete button until the cell has shown the completion. */
  isAnimating = false;
  completeBtn: TaskCompleteBtn | undefined;
  /** Set by the bar, for cells that offer it: another order in place of this one. */
  onRefreshClick: ((order?: BaseTask) => void) | undefined;
  /** Set by the bar: the time of the order is up. */
  onTimeoutHandler: ((order?: BaseTask) => void) | undefined;
  /** Set by the bar: the limited cup begins anew. */
  restartCall: (() => void) | undefined;
  /** The fortunate cat, while it sits here. */
  fortunateCatTaskIcon: CatIcon | undefined;
  fortunateCatTaskSpine: CatSpine | undefined;
  fortunateCatTaskText: CatTime | undefined;
  /** One for each wanted thing, in the order's order; kept for the next order. */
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

  /** The cell goes on with the next order of its kind, as those of timed sessions do. */
  get keepsPlace(): boolean {
    return false;
  }

  /** The band on which the wanted things stand. */
  get taskTop(): Node | undefined {
    return this.getNodeWithName('task_top');
  }

  get isReady(): boolean {
    return Boolean(this.task?.canTake() && this.task.checkTaskComplete());
  }

  /** The screen has another shape. */
  setHeightAboveFoot(height: number): void {
    this.heightAboveFoot = height;
    this.resize(this.boundNode.width);
  }

  /** Shows another order. */
  setTask(task: BaseTask): void {
    this.task = task;
    this.isAnimating = false;
    this.updateItems();
    this.fortunateCatTaskIcon?.updateView(this.getStarLevel());
    this.updateView();
  }

  /** Follows what the player has of the wanted things; while they are handed in, the cell keeps its looks. */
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

  /** A cell that keeps its place shows that this order is done; it has the next one already, if there is any. */
  onTaskComplete(_task: BaseTask): void {}

  updateSaleTags(): void {
    if (this.isAnimating) return;
    this.task?.taskItems.forEach((item, k) => {
      this.taskItemBgs[k]?.setItemSaleStatus(item);
    });
  }

  /** Whether the fortunate cat may sit here. */
  canOpenZcm(): boolean {
    return this.task !== undefined && mayHaveCat(this.task);
  }

  getStarLevel(): number {
    return starLevelOf(this.task);
  }

  /** A finger has touched the screen anywhere. */
  handleScreenTouch(): void {
    this.fortunateCatTaskIcon?.hideTips();
  }

  /** Above the middle of the card, as high as the ears of whoever looks over it. */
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

  /** Leaves the bar; the bar keeps it for the next order of its kind. */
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

  /** Moves the cell to its place, in or away; `done` comes once, at the end. */
  playAnim(type: TaskAnimType, x: number, done?: () => void): void {
    engine.tweens.stopAllByTarget(this.boundNode);
    this.initAnimState(type, x);
    this.moveFor(type, x)
      .call(() => done?.())
      .start();
  }

  /** One slot for each wanted thing. */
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

  /** The card and all that stands at its edges. */
  protected resize(width: number): void {
    this.boundNode.width = width;
  }

  private slotAt(k: number, band: Node): TaskItembg | undefined {
    const known = this.taskItemBgs[k];
    const prefab = this.getPrefabWithName('task_item_bg');
    if (known || !prefab) return known;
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

  private moveFor(type: TaskAnimType, x: number): Tween<Node> {
    const move = tween(this.boundNode);
    if (type === TaskAnimType.HIDE) return move.to(0.2, { scale: 0 }, { easing: 'quadIn' });
    if (type === TaskAnimType.SHOW) return move.to(0.2, { scale: 1 }, { easing: 'backOut' });
    return move.to(0.5, { x, scale: 1 }, { easing: 'sineOut' });
  }
}
