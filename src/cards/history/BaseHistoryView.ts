/*
 * Shows a table in which each row holds several items. A subclass supplies the item lists, the row
 * height and new rows, and the callbacks of the table combine them through `fill`. `onOpen`
 * rebuilds the rows, so a subclass must have its data ready before it calls `super.onOpen`.
 */
import { ScrollEvent } from '#engine/components/ScrollView';
import { BaseView } from '#framework/views/BaseView';
import { QXTableView, type TableViewDataSource } from '#framework/widgets/QXTableView';
import type { TableViewCell } from '#framework/widgets/TableViewCell';
import { HistoryRow } from './HistoryRow';

/**
 * Base class of the two history pages: one lists past seasons, the other one their groups. Covers are loaded when the
 * page opens, and each time the list has stopped scrolling.
 */
export abstract class BaseHistoryView<Item>
  extends BaseView<'remote/-card/history/prefab/card_history_view'>
  implements TableViewDataSource
{
  protected abstract readonly rowHeight: number;
  /**
   * Returns one inner list per table row, in the order of display.
   */
  protected abstract rows(): readonly (readonly Item[])[];
  protected abstract createRow(): HistoryRow<Item>;

  override viewPrefabDirectory(): string {
    return 'remote/-card/history/prefab';
  }

  override onInit(): void {
    this.addClickEventListenerByName('back', () => this.viewController?.hideView());
    const { table } = this;
    if (!table) return;
    table.dataSource = this;
    table.init();
    table.node.on(ScrollEvent.Ended, this.showCovers, this);
  }

  override onOpen(_arg?: unknown): void {
    this.table?.recycleAllCells();
    this.table?.reload();
    this.table?.scrollToContentOffset({ x: 0, y: 0 });
    // Must come after the reload and the jump to the top, because it only reaches rows that the
    // table holds at that moment.
    this.showCovers();
  }

  /** Removes the rows and clears the pictures of their covers. */
  override onClose(): void {
    this.table?.recycleAllCells();
  }

  tableViewNumberOfCells(): number {
    return this.rows().length;
  }

  tableViewHeightForCellAtIndex(): number {
    return this.rowHeight;
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): TableViewCell {
    const reused = table.dequeueReusableCellAt(index, layer);
    // `instanceof` can't check `Item` at run time. The cast holds because `createRow` supplies the
    // rows of this table.
    const row = reused instanceof HistoryRow ? (reused as HistoryRow<Item>) : this.createRow();
    this.fill(row, index);
    return row;
  }

  protected fill(row: HistoryRow<Item>, index: number): void {
    // An index beyond the data gives a row without items instead of an error.
    row.setDatas(this.rows()[index] ?? []);
  }

  private get table(): QXTableView | undefined {
    return this.getComponentWithName('table_view', QXTableView);
  }

  private showCovers(): void {
    for (const row of this.table?.cellsAtLayer(0) ?? []) if (row instanceof HistoryRow) row.showCovers();
  }
}
