import type { UnclaimedItemButton } from '#board/received/UnclaimedItemButton';
import { type Point, Rect, ZERO } from '#engine/math';
import { Logger } from '#framework/Logger';
import { ChildView } from '#framework/views/ChildView';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { MainTask } from '../orders/MainTask';
import type { OrderCells } from './OrderCells';
import type { SideCell } from './SideCell';
import type { SideCells } from './SideCells';

const EMPTY_RECT = new Rect(0, 0, 0, 0);

/** Where the things of the order bar lie in the world: for guides that point at them, and for what flies to them. */
export abstract class OrderBarPositions extends ChildView {
  protected abstract readonly cells: OrderCells;
  protected abstract readonly side: SideCells;
  /** The list of received items. */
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

  /** A thing that the first main order wants, and where its picture is. */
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

  /** The entrance of a live event, by the name of its class: what a guide points at, if the player can see it. */
  entranceRect(name: string): Rect {
    const cell = this.entranceMap.get(name);
    if (!this.isActive() || !cell?.isValid()) return EMPTY_RECT;
    return cell.getGuideRect?.() ?? cell.getGuideWordRect?.() ?? cell.getViewRect();
  }

  /** What can be handed in comes first, though orders of events may stand before it. */
  protected get firstCell(): BaseTaskBottom | undefined {
    const cells = this.cells.inOrder;
    return cells.find(({ isReady }) => isReady) ?? cells[0];
  }
}
