/*
 * Arranges the warehouse slots in rows of five and keeps one view per slot id, created when it is
 * first needed. The window assigns `allGrids`, then sizes the content and calls `updateGrids()`;
 * scroll events later repeat that call in a cheaper form. The frame of a slot and its item hang
 * under different parent nodes, so both get the same position. All measures derive from the size
 * of the slot prefab and the width of the scroll view.
 */
import type { WareObject } from '#data/parts/WareObject';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { type Point, Rect, type Size } from '#engine/math';
import { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { Logger } from '#framework/host/Logger';
import type { BaseView } from '#framework/views/BaseView';
import { WareGrid } from './WareGrid';
import { WareItem } from './WareItem';

const EMPTY_RECT = new Rect(0, 0, 0, 0);

/** The slots in the warehouse window, ordered row by row. */
export class WareSlotList {
  readonly mColCount = 5;
  /** The slots of the list, in the order of their positions. */
  allGrids: readonly WareObject[] = [];
  onGridClick: ((grid: WareGrid) => void) | undefined;
  private readonly mWareGridMap = new Map<string, WareGrid>();
  /** Parent nodes of the items, by atlas. Items of the same atlas are drawn together. */
  private readonly mItemLayerMap = new Map<string, Node>();

  constructor(private readonly window: BaseView) {}

  /** Updates the slots while the list is scrolled. Call this after the window has got its nodes. */
  init(): void {
    this.scrollView?.node.on(ScrollEvent.Scrolling, () => this.updateGrids(false), this);
  }

  get scrollView(): ScrollView | undefined {
    return this.window.getComponentWithName('scrollview', ScrollView);
  }

  get gridSize(): Size {
    const [width = 0, height = 0] = this.window.getPrefabWithName('ware_grid')?.data.root.size ?? [];
    return { width, height };
  }

  /**
   * A full update refreshes the data of all slots, even those out of sight. With `full` false,
   * known views are just shown or hidden by position, and a view is built only for a visible slot
   * that has none yet.
   */
  updateGrids(full = true): void {
    const visibleArea = this.scrollView?.node.worldBounds ?? EMPTY_RECT;
    const shownIds = new Set(this.allGrids.map(({ wareId }) => wareId));
    // Slots can leave the list, for example when the window drops the VIP slots. Their views stay
    // in the map for reuse, so they must be hidden here.
    for (const [wareId, grid] of this.mWareGridMap) if (!shownIds.has(wareId)) grid.hideView();
    this.allGrids.forEach(({ wareId }, index) => {
      const known = this.mWareGridMap.get(wareId);
      if (!full && !this.getGridWorldRect(index).intersects(visibleArea)) known?.hideView();
      else if (full || !known) this.updateSingleGrid(index);
      else known.showView();
    });
  }

  updateSingleGrid(index: number): void {
    const slot = this.allGrids[index];
    if (!slot) {
      Logger.error('warehouse update single grid with invalid idx!');
      return;
    }
    const grid = this.getWareGridWithId(slot.wareId);
    // This must come before `getWareItem()`, which reads the atlas name from `wareData` to choose
    // the parent node of the item.
    grid.wareData = slot;
    grid.boundNode.position = this.getGridPos(index);
    const item = this.getWareItem(grid);
    item.boundNode.position = grid.boundNode.position;
    item.itemData = slot.itemData;
    item.updateView();
    grid.showView();
  }

  /** Returns the centre of a slot, in the coordinates of the list's content. */
  getGridPos(index: number): Point {
    // With slots of 100 x 100 and a scroll view 560 wide, `spacing` is 10. Index 7 is then column
    // 2, row 1: x = -270 + 250 + 20 = 0, the middle of the list, and y = -150 - 20 = -170. The y
    // axis points up, so lower rows are more negative.
    const { width, height } = this.gridSize;
    const { spacing } = this;
    const column = index % this.mColCount;
    const row = Math.floor(index / this.mColCount);
    return {
      x: -((this.scrollView?.node.width ?? 0) - 2 * spacing) / 2 + width * (column + 0.5) + spacing * column,
      y: -height * (row + 0.5) - spacing * (row + 1),
    };
  }

  getGridWorldRect(index: number): Rect {
    const middle = this.window.getNodeWithName('content')?.toWorld(this.getGridPos(index));
    const { width, height } = this.gridSize;
    return middle ? new Rect(middle.x - width / 2, middle.y - height / 2, width, height) : EMPTY_RECT;
  }

  resizeScrollContent(): void {
    const content = this.window.getNodeWithName('content');
    if (content) content.height = Math.max(this.scrollView?.node.height ?? 0, this.rowsHeight);
  }

  get rowsHeight(): number {
    // 12 slots make 3 rows with 4 gaps, since there is one above and one below the rows too: at
    // height 100 and spacing 10 that is 340.
    const rows = Math.ceil(this.allGrids.length / this.mColCount);
    return this.gridSize.height * rows + this.spacing * (rows + 1);
  }

  getWareGridWithId(wareId: string): WareGrid {
    const known = this.mWareGridMap.get(wareId);
    if (known) return known;
    const grid = new WareGrid(this.window);
    const node = this.createNode('ware_grid');
    this.window.getNodeWithName('grid')?.addChild(node);
    grid.bindNode(node);
    // The handler is looked up at the time of the click, so `onGridClick` may be assigned after
    // the view was created.
    grid.onClick = (clicked) => this.onGridClick?.(clicked);
    this.mWareGridMap.set(wareId, grid);
    return grid;
  }

  private get spacing(): number {
    // Five columns have six gaps, counting both outer edges.
    return ((this.scrollView?.node.width ?? 0) - this.mColCount * this.gridSize.width) / (this.mColCount + 1);
  }

  private getWareItem(grid: WareGrid): WareItem {
    const layer = this.getItemLayer(grid.wareData?.itemData?.atlasName);
    if (!grid.wareItem) {
      grid.wareItem = new WareItem(this.window);
      grid.wareItem.bindNode(this.createNode('ware_item'));
    }
    // A slot can receive an item from another atlas later, and its node then has to move to the
    // layer of that atlas.
    if (grid.wareItem.boundNode.parent !== layer) layer.addChild(grid.wareItem.boundNode);
    return grid.wareItem;
  }

  private getItemLayer(name = 'empty'): Node {
    const known = this.mItemLayerMap.get(name);
    if (known) return known;
    const layer = new Node(name);
    this.window.getNodeWithName('item')?.addChild(layer);
    this.mItemLayerMap.set(name, layer);
    return layer;
  }

  private createNode(name: string): Node {
    const prefab = this.window.getPrefabWithName(name);
    if (!prefab) throw new Error(`The warehouse has no template "${name}".`);
    return instantiate(prefab);
  }
}
