/*
 * Feeds daily tasks to a table view that reuses its cells. `show` replaces the rows and reloads
 * the table, which then asks for the number, height and cells of the rows. A cell draws its row in
 * `prepareForReuse`, looking it up by the index that the table gave it.
 */
import { instantiate } from '#engine/prefab/instantiate';
import type { BaseView } from '#framework/views/BaseView';
import { QXTableView, type TableViewDataSource } from '#framework/widgets/QXTableView';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import type { TaskRow } from './dailyTasks';
import { TaskItem } from './TaskItem';

/** Height of a task with the space around it. */
const ROW_HEIGHT = 144;

class TaskCell extends TableViewCell {
  constructor(
    readonly task: TaskItem,
    private readonly rowOf: (index: number) => TaskRow | undefined,
  ) {
    super();
    this.addContent(task.boundNode);
  }

  /**
   * Draws the row for the cell's current index. If the index is past the end of the rows, the old
   * content stays.
   */
  protected override prepareForReuse(): void {
    const row = this.rowOf(this.repsentedIndex);
    if (row) this.task.setData(row);
  }
}

/** A list of daily tasks. Only visible tasks have nodes. */
export class TaskList implements TableViewDataSource {
  private rows: readonly TaskRow[] = [];
  private readonly table: QXTableView;

  constructor(
    private readonly page: BaseView,
    name: 'ScrollView' | 'scroll_view',
    private readonly scale = 1,
  ) {
    const table = page.getComponentWithName(name, QXTableView);
    if (!table) throw new Error(`${page.viewClassName} needs a table view "${name}" for its tasks, but has none.`);
    this.table = table;
    // The table gets its counts, heights and cells from this object, so it is set before `init`.
    table.dataSource = this;
    table.init();
  }

  show(rows: readonly TaskRow[]): void {
    // The rows change before the reload, because the table reads them through this object while it
    // reloads.
    this.rows = rows;
    this.table.recycleAllCells();
    this.table.reload();
  }

  scrollToTop(): void {
    this.table.scrollToContentOffset({ x: 0, y: 0 });
  }

  /** Visible tasks, from top to bottom. */
  get items(): readonly TaskItem[] {
    // Sorts a copy by row index, because reused cells need not be in the order of their rows.
    const cells = [...this.table.cellsAtLayer(0)].sort((a, b) => a.repsentedIndex - b.repsentedIndex);
    return cells.flatMap((cell) => (cell instanceof TaskCell ? cell.task : []));
  }

  tableViewNumberOfCells(): number {
    return this.rows.length;
  }

  tableViewHeightForCellAtIndex(): number {
    // Matches the scale that `make` gives each node: a scale of 0.5 gives a height of 72.
    return ROW_HEIGHT * this.scale;
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): TableViewCell {
    return table.dequeueReusableCellAt(index, layer) ?? this.make();
  }

  private make(): TableViewCell {
    const template = this.page.getPrefabWithName('taskItem');
    if (!template) throw new Error(`${this.page.viewClassName} needs a prefab "taskItem", but has none.`);
    const task = new TaskItem(this.page);
    const node = instantiate(template);
    node.scale = this.scale;
    task.bindNode(node);
    // The function reads `this.rows` at each call, so a cell made earlier also finds the rows of a
    // later `show`.
    return new TaskCell(task, (index) => this.rows[index]);
  }
}
