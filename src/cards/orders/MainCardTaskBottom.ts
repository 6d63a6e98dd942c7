import type { Prefab } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { TaskBottom } from '#tasks/cells/TaskBottom';
import { TaskEvent } from '#tasks/TaskInterface';
import { createPart, loadCell } from './cellParts';
import { MainCardTask } from './MainCardTask';
import { MainCardTaskHandler } from './MainCardTaskHandler';
import { MainCardTaskMask } from './MainCardTaskMask';

/** Distance between the right edge of the order cell and the center of the button that replaces the order. */
const BUTTON_INSET = 14;
/**
 * Width of the cell minus the width of its colored band, and distance from the left edge of the cell to the center of
 * the card picture.
 */
const [BAND_MARGIN, CARDS_INSET] = [14, 22];

/**
 * Order cell for orders that give cards of the permanent albums. It has its own band and a button that replaces the
 * order.
 */
@registerClass('MainCardTaskBottom')
export class MainCardTaskBottom extends TaskBottom {
  mask: MainCardTaskMask | undefined;
  private band: Node | undefined;

  static loadPrefab(): Promise<Prefab | undefined> {
    return loadCell('main_card_task_bottom', 'main_card_task_top', 'main_card_task_mask');
  }

  override onInit(): void {
    super.onInit();
    const defaultTop = super.taskTop;
    if (defaultTop) {
      this.band = createPart('main_card_task_top');
      this.band.position = defaultTop.position;
      defaultTop.parent?.addChild(this.band);
      this.band.siblingIndex = defaultTop.siblingIndex;
    }
    this.addClickEventListenerByName('btn_refresh', () => this.onRefreshButtonHandle());
    this.addEventListener(TaskEvent.MainCardTaskAdRefresh, () => this.updateButtonVisible());
  }

  override get taskTop(): Node | undefined {
    return this.band ?? super.taskTop;
  }

  override get isReady(): boolean {
    return super.isReady && this.isOpen;
  }

  override updateView(): void {
    this.updateMask();
    super.updateView();
    this.updateButtonVisible();
  }

  updateButtonVisible(): void {
    const { task, taskHandler: handler } = this;
    const isOffered =
      task instanceof MainCardTask && handler instanceof MainCardTaskHandler && handler.canExchange(task);
    this.setNodeActive('btn_refresh', isOffered && this.isOpen && (!this.isReady || this.isAnimating));
  }

  onRefreshButtonHandle(): void {
    if (!this.isAnimating) this.onRefreshClick?.(this.task);
  }

  protected override resize(width: number): void {
    super.resize(width);
    const { band, mask } = this;
    const inner = band?.child('band');
    if (inner) inner.width = width - BAND_MARGIN;
    const cards = band?.child('cards');
    if (cards) cards.x = CARDS_INSET - width / 2;
    const button = this.getNodeWithName('btn_refresh');
    if (button) button.x = width / 2 - BUTTON_INSET;
    mask?.resize(width);
  }

  private get isOpen(): boolean {
    return this.task?.isUnlocked(this.boardType) ?? false;
  }

  private updateMask(): void {
    // Hides the card picture of a locked order, because its upper part would be visible above the mask.
    const cards = this.band?.child('cards');
    if (cards) cards.active = this.isOpen;
    if (this.isOpen) {
      this.mask?.hideView();
      return;
    }
    if (!this.mask) {
      this.mask = new MainCardTaskMask(this);
      const node = createPart('main_card_task_mask');
      this.boundNode.addChild(node);
      this.mask.bindNode(node);
      this.mask.resize(this.boundNode.width);
    }
    this.mask.showView();
  }
}
