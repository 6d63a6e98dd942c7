import type { UnclaimedItemButton } from '#board/received/UnclaimedItemButton';
import { type Point, Rect, ZERO } from '#engine/math';
import { Logger } from '#framework/host/Logger';
import { ChildView } from '#framework/views/ChildView';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { MainTask } from '../orders/MainTask';
import type { OrderCells } from './OrderCells';
import type { SideCell } from './SideCell';
import type { SideCells } from './SideCells';

const EMPTY_RECT = new Rect(0, 0, 0, 0);

/** World coordinates of the parts of the order bar. Tutorials and animations use them. */
export abstract class OrderBarPositions extends ChildView {
  protected abstract readonly cells: OrderCells;
  protected abstract readonly side: SideCells;
  unclaimedBtn: UnclaimedItemButton | undefined;
  magicView: SideCell | undefined;

  get entranceMap(): ReadonlyMap<string, SideCell> {
    return this.side.entranceMap;
  }

  getMagicViewWorldRect(): Rect {
    return this.magicView?.node?.visibleWorldBounds ?? EMPTY_RECT;
  }

  getUnclaimedBtnWorldPos(): Point {
    return this.unclaimedBtn?.node?.worldPosition ?? this.node?.worldPosition ?? ZERO;
  }

  getFirstTaskWorldRect(): Rect {
    const { node, completeBtn } = this.firstCell ?? {};
    if (!node) return EMPTY_RECT;
    const button = completeBtn?.button;
    return button?.activeInHierarchy ? node.worldBounds.union(button.worldBounds) : node.worldBounds;
  }

  /** Returns the id and position of an item that the first main order needs. */
  getFirstTaskTargetItemInfo(index = 0): { readonly position: Point; readonly itemId: string } | undefined {
    const cell = this.cells.inOrder.find(({ task }) => task instanceof MainTask);
    if (!cell) Logger.info('Task list have no data!!');
    const itemId = cell?.task?.taskItems[index]?.goodId;
    const position = cell?.taskItemIcons[index]?.node?.worldPosition;
    return itemId && position ? { position, itemId } : undefined;
  }

  getChefTaskViewRect(taskId: string): Rect {
    return this.cells.all.find(({ task }) => task?.taskId === taskId)?.node?.visibleWorldBounds ?? EMPTY_RECT;
  }

  getRoseWorldPosition(): Point {
    return this.entranceMap.get('MainEntrance')?.node?.worldPosition ?? ZERO;
  }

  /**
   * Returns the rectangle of an event's entrance, for tutorials. `name` is the class name of the entrance. The
   * rectangle is empty if the bar is hidden or has no such entrance.
   */
  entranceRect(name: string): Rect {
    const cell = this.entranceMap.get(name);
    if (!this.isActive() || !cell?.isValid()) return EMPTY_RECT;
    return cell.getGuideRect?.() ?? cell.getGuideWordRect?.() ?? cell.getViewRect();
  }

  /** The leftmost cell whose order can be handed in. If there is none, the leftmost cell. */
  protected get firstCell(): BaseTaskBottom | undefined {
    const cells = this.cells.inOrder;
    return cells.find(({ isReady }) => isReady) ?? cells[0];
  }
}
