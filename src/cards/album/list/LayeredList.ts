import type { Prefab } from '#engine/assets/assets';
import { ScrollEvent } from '#engine/components/ScrollView';
import { instantiate } from '#engine/prefab/instantiate';
import type { BaseView } from '#framework/views/BaseView';
import type { QXTableView, TableViewDataSource } from '#framework/widgets/QXTableView';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import type { LayerView } from './LayerView';

/** Default number of groups or cards in a row of a list. */
export const COLUMNS = 3;

export interface Layer<Item> {
  /** Name of the prefab for the parts in this layer. The prefab must be one of the page's assets. */
  readonly template: string;
  readonly view: new (page: BaseView) => LayerView<Item>;
  /** Scale of the parts on the screen. 1 by default. */
  readonly scale?: number;
}

/**
 * One layer of a list row, such as the names of all its cards. Parts that are not needed are hidden, because the list
 * reuses its rows.
 */
class LayerRow<Item> extends TableViewCell {
  readonly views: LayerView<Item>[] = [];
  private readonly row;

  constructor(
    template: Prefab,
    scale: number,
    private readonly createView: () => LayerView<Item>,
  ) {
    super();
    this.row = instantiate(template);
    this.row.width /= scale;
    this.row.scale = scale;
    this.addContent(this.row);
  }

  setDatas(items: readonly Item[]): void {
    while (this.views.length < items.length) {
      const view = this.createView();
      this.row.addChild(view.boundNode);
      this.views.push(view);
    }
    for (const [column, view] of this.views.entries()) view.setData(items[column]);
  }

  protected override prepareForReuse(): void {
    for (const view of this.views) view.onClear();
  }

  protected override onRecycle(): void {
    for (const view of this.views) view.onClear();
  }
}

interface ListOptions<Item> {
  readonly table: QXTableView | undefined;
  /** Name of the prefab for an empty row. */
  readonly row: string;
  readonly height: number;
  readonly columns?: number;
  /** Ordered from back to front. */
  readonly layers: readonly Layer<Item>[];
  readonly items: () => readonly Item[];
  readonly onViewCreated?: (view: LayerView<Item>) => void;
  readonly onScrollEnd?: () => void;
}

/**
 * A list of cards or groups that is drawn in layers, such as one with all backgrounds and one with all names. This
 * needs fewer draw calls.
 */
export class LayeredList<Item> implements TableViewDataSource {
  readonly table: QXTableView;
  private readonly columns: number;

  constructor(
    private readonly page: BaseView,
    private readonly options: ListOptions<Item>,
  ) {
    const { table, onScrollEnd, columns = COLUMNS } = options;
    this.columns = columns;
    if (!table) throw new Error(`${page.viewClassName} needs a table view for its list, but has none.`);
    this.table = table;
    table.dataSource = this;
    table.init();
    if (onScrollEnd) table.node.on(ScrollEvent.Ended, onScrollEnd, this);
  }

  /** Fills the visible rows again with the current items. */
  reload(): void {
    this.table.recycleAllCells();
    this.table.reload();
  }

  /** Returns the parts in one layer of all visible rows, from top to bottom. */
  viewsIn(layer: number): readonly LayerView<Item>[] {
    return this.rowsIn(layer).flatMap(({ views }) => views);
  }

  rowsIn(layer: number): readonly LayerRow<Item>[] {
    const cells = this.table.cellsAtLayer(layer).filter((cell) => cell instanceof LayerRow);
    return [...cells].sort((a, b) => a.repsentedIndex - b.repsentedIndex);
  }

  /** Returns all parts of the card or group at `position`. Returns an empty list while its row is not visible. */
  viewsAt(position: number): readonly LayerView<Item>[] {
    if (position < 0) return [];
    const cells = this.table.allCellsAtIndex(Math.floor(position / this.columns));
    return cells.flatMap((cell) => (cell instanceof LayerRow ? (cell.views[position % this.columns] ?? []) : []));
  }

  update(...layers: readonly number[]): void {
    for (const layer of layers) {
      for (const view of this.viewsIn(layer)) if (view.boundNode.active) view.updateView();
    }
  }

  tableViewNumberOfLayers(): number {
    return this.options.layers.length;
  }

  tableViewNumberOfCells(): number {
    return Math.ceil(this.options.items().length / this.columns);
  }

  tableViewHeightForCellAtIndex(): number {
    return this.options.height;
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): TableViewCell {
    const reused = table.dequeueReusableCellAt(index, layer);
    const cell = reused instanceof LayerRow ? (reused as LayerRow<Item>) : this.createRow(layer);
    cell.setDatas(this.options.items().slice(index * this.columns, (index + 1) * this.columns));
    return cell;
  }

  private createRow(index: number): LayerRow<Item> {
    const layer = this.options.layers[index];
    if (!layer) throw new Error(`${this.page.viewClassName} has no layer ${index}.`);
    const template = this.template(layer.template);
    return new LayerRow(this.template(this.options.row), layer.scale ?? 1, () => {
      const view = new layer.view(this.page);
      view.bindNode(instantiate(template));
      this.options.onViewCreated?.(view);
      return view;
    });
  }

  private template(name: string): Prefab {
    const prefab = this.page.getPrefabWithName(name);
    if (!prefab) throw new Error(`${this.page.viewClassName} needs a prefab "${name}", but has none.`);
    return prefab;
  }
}
