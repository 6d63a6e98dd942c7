import type { Prefab } from '#engine/assets/assets';
import { ScrollView } from '#engine/components/ScrollView';
import { clamp } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import type { BaseView } from '#framework/views/BaseView';
import { playSkippable } from '#framework/views/playSkippable';
import { QXTableView, type TableViewDataSource, TableViewFillDirection } from '#framework/widgets/QXTableView';
import type { TableViewCell } from '#framework/widgets/TableViewCell';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import { BasePassCardItems } from './BasePassCardItems';
import { LevelCell, RowCell, StripeCell } from './rowCells';

export enum Layer {
  Stripes = 0,
  Levels = 1,
}

/** Space for the large button below the last level. */
const BUTTON_SPACE = 150;

/** The list of levels of a pass. Only visible rows have nodes. */
export class PassList implements TableViewDataSource {
  /** Number of levels that are shown as reached. It is lower than the real number until a new level was animated. */
  reached = 1;
  protected readonly table: QXTableView;
  protected readonly view: ScrollView;
  private readonly level = this.template('item');
  private readonly backgrounds = [this.template('bgitem'), this.template('bgitem2')] as const;
  protected readonly rowHeight = this.level.data.root.size?.[1] ?? 0;

  constructor(
    readonly page: BaseView,
    protected readonly rules: BasePassCardViewController,
  ) {
    const table = page.getComponentWithName('scroll_view', QXTableView);
    const view = page.getComponentWithName('scroll_view', ScrollView);
    if (!table || !view)
      throw new Error(`${page.viewClassName} needs a table view "scroll_view" for its levels, but has none.`);
    this.table = table;
    this.view = view;
    table.dataSource = this;
    table.init();
  }

  /** Updates the visible levels and the length of the list. */
  refresh(reached = this.rules.reachedLevels): void {
    this.reached = reached;
    this.table.reload();
    for (const layer of [Layer.Stripes, Layer.Levels]) {
      for (const cell of this.table.cellsAtLayer(layer)) if (cell instanceof RowCell) cell.place();
    }
    for (const row of this.rows) row.resetUI(reached);
  }

  get rows(): readonly BasePassCardItems[] {
    return this.table.cellsAtLayer(Layer.Levels).flatMap((cell) => (cell instanceof LevelCell ? cell.level : []));
  }

  row(index: number): BasePassCardItems | undefined {
    return this.rows.find((row) => row.index === index);
  }

  /** Scrolls to a level. The previous level stays visible above it if the list is high enough. */
  scrollTo(index: number, seconds = 0): Promise<unknown> {
    const fitsTwoRows = this.view.node.height > 2 * this.rowHeight;
    const above = clamp(fitsTwoRows ? index - 1 : index, 0, this.last);
    return this.view.scrollTo({ y: above * this.rowHeight }, seconds, 'sineOut');
  }

  /** Scrolls to the last level to show its rewards, then back to the first. The player can skip this with a touch. */
  async scrollThroughLevels(): Promise<void> {
    await playSkippable(
      this.page,
      [
        () => this.scrollTo(this.last, 1.5),
        () => this.row(this.last)?.showRewardAnimation(),
        () => this.scrollTo(0, 1),
      ],
      () => void this.scrollTo(0),
      (button) => !this.view.node.isAncestorOf(button),
    );
  }

  tableViewNumberOfLayers(): number {
    return 2;
  }

  tableViewNumberOfCells(): number {
    return this.last + 1;
  }

  tableViewHeightForCellAtIndex(_table: QXTableView, index: number): number {
    return this.rowHeight + (index === this.last ? BUTTON_SPACE : 0);
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): TableViewCell {
    return (
      table.dequeueReusableCellAt(index, layer) ?? (layer === Layer.Stripes ? this.makeStripe() : this.makeLevel())
    );
  }

  protected makeRow(): BasePassCardItems {
    return new BasePassCardItems(this.page, this.rules);
  }

  private get last(): number {
    return this.rules.showModels.length - 1;
  }

  private makeStripe(): TableViewCell {
    return new StripeCell(
      this.backgrounds.map((stripe) => instantiate(stripe)),
      this.rowHeight,
      this.table.fillDirection === TableViewFillDirection.UpDown,
    );
  }

  private makeLevel(): TableViewCell {
    const level = this.makeRow();
    level.bindNode(instantiate(this.level));
    return new LevelCell(level, () => this.reached);
  }

  private template(name: string): Prefab {
    const prefab = this.page.getPrefabWithName(name);
    if (!prefab) throw new Error(`${this.page.viewClassName} needs a prefab "${name}", but has none.`);
    return prefab;
  }
}
