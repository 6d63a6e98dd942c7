/*
 * Feeds the gifts of one tab to a table that reuses its cells. The table gets this object as its
 * data source and asks it for the number of rows, their height and the cell for an index. Gifts
 * are read from `page.gifts` at each request and not copied here, so `upLoad` must run after the
 * list or `listType` has changed.
 */
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import { QXTableView, type TableViewDataSource } from '#framework/widgets/QXTableView';
import type { TableViewCell } from '#framework/widgets/TableViewCell';
import { EnJigsawExchangeType as List } from '#schema/pb';
import { ChangeCell } from './ChangeCell';
import type { ChangeListView } from './ChangeListView';
import type { GiftList } from './ChangeListViewController';

const ROW_HEIGHT = 120;

/** The list of gifts in one tab. */
@registerClass('ListChildView')
export class ListChildView extends ChildView implements TableViewDataSource {
  listType: GiftList = List.JIGSAW_EXCHANGE_GIVE;

  constructor(private readonly page: ChangeListView) {
    super(page);
  }

  override onInit(): void {
    if (!this.table) return;
    this.table.dataSource = this;
    this.table.init();
  }

  upLoad(): void {
    this.table?.recycleAllCells();
    this.table?.reload();
  }

  tableViewNumberOfCells(): number {
    return this.page.gifts.getListByType(this.listType).length;
  }

  tableViewHeightForCellAtIndex(): number {
    return ROW_HEIGHT;
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): TableViewCell {
    // A reused cell can still show another gift or tab, so both are set again below. If the list
    // has no gift at `index`, the cell is returned as it is.
    const cell = table.dequeueReusableCellAt(index, layer) ?? this.createCell();
    const gift = this.page.gifts.getListByType(this.listType)[index];
    if (cell instanceof ChangeCell && gift) {
      cell.refreshlistType(this.listType);
      cell.setData(gift);
    }
    return cell;
  }

  private get table(): QXTableView | undefined {
    return this.node?.getComponent(QXTableView);
  }

  private createCell(): ChangeCell {
    const prefab = this.page.getPrefabWithName('list_tag');
    if (!prefab) throw new Error('The list of gifts needs a prefab "list_tag", but has none.');
    return new ChangeCell(this, instantiate(prefab));
  }
}
