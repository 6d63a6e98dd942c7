import type { Prefab } from '#engine/assets/assets';
import { ScrollEvent } from '#engine/components/ScrollView';
import { instantiate } from '#engine/prefab/instantiate';
import type { BaseView } from '#framework/views/BaseView';
import type { QXTableView, TableViewDataSource } from '#framework/widgets/QXTableView';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import type { LayerView } from './LayerView';

/** So many stand side by side in an album. */
export const COLUMNS = 3;

export interface Layer<Item> {
  /** An asset of the page. */
  readonly template: string;
  readonly view: new (page: BaseView) => LayerView<Item>;
  /** Of its templates on the screen. */
  readonly scale?: number;
}

/** One layer of a row. Its views are made when first needed, and only hidden when their column is empty. */
class LayerRow<Item> extends TableViewCell {
  readonly views: LayerView<Item>[] = [];
  private readonly row;

  constructor(
    template: Prefab,
    scale: number,
    private readonly make: () => LayerView<Item>,
  ) {
    super();
    this.row = instantiate(template);
    this.row.width /= scale;
    this.row.scale = scale;
    this.addContent(this.row);
  }

  setDatas(items: readonly Item[]): void {
    while (this.views.length < items.length) {
      const view = this.make();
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
  /** The template of an empty row. */
  readonly row: string;
  readonly height: number;
  readonly columns?: number;
  /** Back to front. */
  readonly layers: readonly Layer<Item>[];
  readonly items: () => readonly Item[];
  readonly onMade?: (view: LayerView<Item>) => void;
  readonly onRest?: () => void;
}

/** Groups or cards in rows of three, drawn layer by layer: all papers, then all pictures, then all names. */
export class LayeredList<Item> implements TableViewDataSource {
  readonly table: QXTableView;
  private readonly columns: number;

  constructor(
    private readonly page: BaseView,
    private readonly options: ListOptions<Item>,
  ) {
    const { table, onRest, columns = COLUMNS } = options;
    this.columns = columns;
    if (!table) throw new Error(`${page.viewClassName} has no table for its list.`);
    this.table = table;
    table.dataSource = this;
    table.init();
    if (onRest) table.node.on(ScrollEvent.Ended, onRest, this);
  }

  /** Everything anew, from the items as they are now. */
  reload(): void {
    this.table.recycleAllCells();
    this.table.reload();
  }

  /** Of the rows in view, from the top. */
  viewsIn(layer: number): readonly LayerView<Item>[] {
    return this.rowsIn(layer).flatMap(({ views }) => views);
  }

  rowsIn(layer: number): readonly LayerRow<Item>[] {
    const cells = this.table.cellsAtLayer(layer).filter((cell) => cell instanceof LayerRow);
    return [...cells].sort((a, b) => a.repsentedIndex - b.repsentedIndex);
  }

  /** All pieces of one item; none while its row is out of view. */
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
    const cell = reused instanceof LayerRow ? (reused as LayerRow<Item>) : this.newRow(layer);
    cell.setDatas(this.options.items().slice(index * this.columns, (index + 1) * this.columns));
    return cell;
  }

  private newRow(index: number): LayerRow<Item> {
    const layer = this.options.layers[index];
    if (!layer) throw new Error(`${this.page.viewClassName} has no layer ${index}.`);
    const template = this.template(layer.template);
    return new LayerRow(this.template(this.options.row), layer.scale ?? 1, () => {
      const view = new layer.view(this.page);
      view.bindNode(instantiate(template));
      this.options.onMade?.(view);
      return view;
    });
  }

  private template(name: string): Prefab {
    const prefab = this.page.getPrefabWithName(name);
    if (!prefab) throw new Error(`${this.page.viewClassName} does not hold the template "${name}".`);
    return prefab;
  }
}
