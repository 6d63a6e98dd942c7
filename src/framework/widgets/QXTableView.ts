/*
 * Shows a long list in a scroll view with cells for the rows in view only. `init` creates one
 * container per layer, then `reload` asks the data source for the heights and computes where each
 * row lies. After that, scrolling compares the rows with the visible strip: cells that left it go
 * to a free list, and missing ones are requested from the data source, which can take a free cell
 * instead of creating one. Positions count upwards from the lower edge of the content, in both
 * fill directions.
 */
import { Component } from '#engine/Component';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { AlignMode, Widget } from '#engine/components/Widget';
import type { Point } from '#engine/math';
import { component, stored } from '#engine/metadata';
import { Node } from '#engine/Node';
import type { TableViewCell } from './TableViewCell';

export enum TableViewFillDirection {
  /** Row 0 is at the bottom. */
  DownUp = 1,
  UpDown = 2,
}

/** Provides the number of rows, their heights and their cells. One object can be used for several tables. */
export interface TableViewDataSource {
  tableViewNumberOfCells(table: QXTableView): number;
  tableViewHeightForCellAtIndex(table: QXTableView, index: number): number;
  /**
   * Called only for a row in view that has no cell in this layer yet. The result can come from
   * `dequeueReusableCellAt` or be new.
   */
  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): TableViewCell;
  /**
   * One layer is used if this is missing or returns less than 1.
   */
  tableViewNumberOfLayers?(table: QXTableView): number;
}

interface Row {
  /**
   * Distance from the lower edge of the content to the lower edge of the row.
   */
  readonly bottom: number;
  readonly height: number;
}

/**
 * A vertical table that creates cells only for the visible rows.
 * A row can have several layers, each with one cell. All cells of a layer have the same parent node.
 */
@component('QXTableView', { single: true, requires: [ScrollView] })
export class QXTableView extends Component {
  @stored fillDirection = TableViewFillDirection.DownUp;
  /** Rows up to this distance above and below the table are created, too. Use it if no mask hides them there. */
  @stored seenBeyond = 0;
  dataSource: TableViewDataSource | undefined;
  readonly containers: Node[] = [];
  /**
   * Cells on display by layer. A recycled cell moves from here to `freeCells`.
   */
  readonly usedCells = new Map<number, TableViewCell[]>();
  private readonly freeCells = new Map<number, TableViewCell[]>();
  /**
   * A snapshot taken by `layOut`. After the number or height of rows changes, call `refresh`, or
   * scrolling goes on with the old positions.
   */
  private rows: readonly Row[] = [];
  private hasInit = false;

  /** Creates the layers of the table. Call this once, after `dataSource` is set. */
  init(): void {
    const source = this.source();
    if (!source) throw new Error('QXTableView must has dataSource set.');
    for (let layer = 0; layer < this.layers(source); layer++) {
      const container = new Node(`layer_${layer}`);
      // Puts y = 0 at the lower edge of the container, where the row positions start.
      container.anchorY = 0;
      const widget = container.addComponent(Widget);
      widget.top = 0;
      widget.bottom = 0;
      widget.left = 0;
      widget.right = 0;
      widget.mode = AlignMode.Always;
      this.content.addChild(container);
      this.containers.push(container);
      this.usedCells.set(layer, []);
      this.freeCells.set(layer, []);
    }
    this.hasInit = true;
  }

  reload(): void {
    if (!this.hasInit) throw new Error('QXTableView must call init() first.');
    this.refresh();
  }

  /**
   * Cells already on display are resized and moved, but not requested again. To have the data
   * source fill them anew, call `recycleAllCells` first.
   */
  refresh(): void {
    this.layOut();
    this.showRows();
  }

  recycleAllCells(): void {
    for (const layer of this.usedCells.keys()) this.recycleWhere(layer, () => true);
  }

  /**
   * Takes the cell out of the free list, so the table knows it again only when the data source
   * returns it. The index makes no difference.
   */
  dequeueReusableCellAt(_index: number, layer: number): TableViewCell | undefined {
    return this.freeCells.get(layer)?.pop();
  }

  scrollToIndex(index: number, time = 0): void {
    const { bottom, height } = this.rowAt(index);
    // Distance from the upper edge of the content to the upper edge of the row. With six rows of
    // 100 filled from the top, row 2 has `bottom` 300, which gives 600 - 300 - 100 = 200.
    const y = this.content.height - bottom - height;
    this.scrollToContentOffset(
      { x: 0, y: this.fillDirection === TableViewFillDirection.UpDown ? y : y - this.node.height },
      time,
    );
  }

  scrollToIndexCenter(index: number, time = 0.01): void {
    const { bottom, height } = this.rowAt(index);
    this.scrollToContentOffset({ x: 0, y: this.content.height - this.node.height - bottom + height / 2 }, time);
  }

  scrollToContentOffset(offset: Point, time = 0): void {
    const most = this.scrollView.maxOffset;
    void this.scrollView.scrollTo({ x: Math.min(offset.x, most.x), y: Math.min(offset.y, most.y) }, time);
    // A jump shows its rows at once. During a timed movement, this is left to the scrolling
    // events.
    if (time <= 0) this.showRows();
  }

  cellAtIndex(index: number, layer: number): TableViewCell | undefined {
    return this.usedCells.get(layer)?.find((cell) => cell.repsentedIndex === index);
  }

  cellsAtLayer(layer: number): readonly TableViewCell[] {
    return this.usedCells.get(layer) ?? [];
  }

  allCellsAtLayer(layer: number): readonly TableViewCell[] {
    return [...this.cellsAtLayer(layer), ...(this.freeCells.get(layer) ?? [])];
  }

  allCellsAtIndex(index: number): readonly TableViewCell[] {
    return [...this.usedCells.keys()].flatMap((layer) => this.cellAtIndex(index, layer) ?? []);
  }

  override onEnable(): void {
    this.node.on(ScrollEvent.Scrolling, this.onScrolling, this);
  }

  override onDisable(): void {
    this.node.off(ScrollEvent.Scrolling, this.onScrolling, this);
  }

  override onDestroy(): void {
    // Free cells have no parent node, so they have to be released here. `splice(0)` also empties
    // the list, so that no cell is released twice.
    for (const cells of this.freeCells.values()) for (const cell of cells.splice(0)) cell.release();
  }

  private get scrollView(): ScrollView {
    const view = this.getComponent(ScrollView);
    if (!view) throw new Error(`The table "${this.node.path}" has no scroll view.`);
    return view;
  }

  private get content(): Node {
    const { content } = this.scrollView;
    if (!content) throw new Error(`The scroll view of the table "${this.node.path}" has no content.`);
    return content;
  }

  /**
   * Returns the data source only if it has all three required methods. Otherwise `init` throws,
   * and a later layout has no rows.
   */
  private source(): TableViewDataSource | undefined {
    const source = this.dataSource as Partial<TableViewDataSource> | undefined;
    const complete =
      source?.tableViewNumberOfCells && source.tableViewHeightForCellAtIndex && source.tableViewCellAtIndexInLayer;
    return complete ? this.dataSource : undefined;
  }

  private layers(source: TableViewDataSource): number {
    return Math.max(1, source.tableViewNumberOfLayers?.(this) ?? 1);
  }

  private rowAt(index: number): Row {
    return this.rows[index] ?? { bottom: 0, height: 0 };
  }

  private onScrolling(): void {
    // Events can arrive before `init`, because the listener is attached as soon as the component
    // is enabled.
    if (this.hasInit && (this.source()?.tableViewNumberOfCells(this) ?? 0) > 0) this.showRows();
  }

  private layOut(): void {
    const source = this.source();
    const count = source?.tableViewNumberOfCells(this) ?? 0;
    const heights = Array.from(
      { length: count },
      (_each, row) => source?.tableViewHeightForCellAtIndex(this, row) ?? 0,
    );
    const sum = heights.reduce((total, height) => total + height, 0);
    this.content.height = sum;
    // The containers follow the height of the content, so they are aligned after it is set and
    // before cells are placed.
    for (const node of [this.content, ...this.containers]) node.getComponent(Widget)?.updateAlignment();
    let below = 0;
    this.rows = heights.map((height) => {
      // Heights of 100, 50 and 80 give the bottoms 130, 80 and 0 from the top down, or 0, 100 and
      // 150 from the bottom up.
      const bottom = this.fillDirection === TableViewFillDirection.UpDown ? sum - below - height : below;
      below += height;
      return { bottom, height };
    });
  }

  private showRows(): void {
    const source = this.source();
    if (!source) return;
    const top = this.content.height - this.scrollView.offset.y;
    const [lower, upper] = [top - this.node.height - this.seenBeyond, top + this.seenBeyond];
    const inView = (row: number): boolean => {
      const { bottom, height } = this.rowAt(row);
      // A row that only touches the edge of the strip counts as visible. The length check is
      // needed after the table has shrunk: `rowAt` returns an empty row at 0 for a missing index,
      // which would seem visible at the lower end.
      return row < this.rows.length && bottom <= upper && bottom + height >= lower;
    };
    // Recycles before it shows anything, so that the data source can reuse these cells for the
    // rows that come into view.
    for (const layer of this.usedCells.keys()) this.recycleWhere(layer, (cell) => !inView(cell.repsentedIndex));
    for (let layer = 0; layer < this.containers.length; layer++) {
      for (let row = 0; row < this.rows.length; row++) if (inView(row)) this.showCell(source, row, layer);
    }
  }

  private showCell(source: TableViewDataSource, row: number, layer: number): void {
    const shown = this.cellAtIndex(row, layer);
    const cell = shown ?? source.tableViewCellAtIndexInLayer(this, row, layer);
    const { content } = cell;
    const { bottom, height } = this.rowAt(row);
    if (!shown) {
      content.name = `cell_${layer}_${row}`;
      this.containers[layer]?.addChild(content);
    }
    content.size = { width: this.node.width, height };
    // The y coordinate is the middle of the row: a row of 100 with `bottom` 300 is placed at 350.
    // This also runs for cells already on display, because a refresh may have changed their row.
    content.position = { x: 0, y: bottom + height / 2 };
    if (shown) return;
    cell.repsentedIndex = row;
    cell.resue();
    this.usedCells.get(layer)?.push(cell);
  }

  private recycleWhere(layer: number, leaves: (cell: TableViewCell) => boolean): void {
    const used = this.usedCells.get(layer) ?? [];
    const leaving = used.filter(leaves);
    if (!leaving.length) return;
    // Replaces the list under an existing key, which does not disturb callers that are looping
    // over the keys of `usedCells`.
    this.usedCells.set(
      layer,
      used.filter((cell) => !leaving.includes(cell)),
    );
    for (const cell of leaving) {
      // No row has the index -1, so a free cell doesn't pass for the cell of its former row.
      cell.repsentedIndex = -1;
      cell.content.removeFromParent();
      cell.recycle();
      this.freeCells.get(layer)?.push(cell);
    }
  }
}
