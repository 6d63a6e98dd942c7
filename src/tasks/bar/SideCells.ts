import type { Prefab } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { startRetriedLoad } from '#framework/assets/retryUntilLoaded';
import { createInstance, type NewClass } from '#framework/classes/registry';
import type { BoardType } from '#framework/constants/BoardType';
import { Logger } from '#framework/host/Logger';
import type { ChildView } from '#framework/views/ChildView';
import type { Bar } from './Bar';
import { BoardChangeView, eventBoardSwitch } from './BoardChangeView';
import type { SideCell, TrailingCell } from './SideCell';
import { entranceRows, type SideCellClass, trailingRows } from './sideCellRows';

/** Creates and removes the cells before and behind the orders. Owned by `TaskView`. */
export class SideCells {
  /** Cells before the orders, from left to right. */
  readonly leading: SideCell[] = [];
  readonly trailing: TrailingCell[] = [];
  /** Entrances by the name of their class. */
  readonly entranceMap = new Map<string, SideCell>();
  /**
   * Cells that have already appeared. A cell is removed when `canShow()` returns false, so that its next appearance is
   * animated again.
   */
  private readonly shownCells = new Set<SideCell>();
  private readonly trailingByName = new Map<string, TrailingCell>();
  private readonly boardChangeByName = new Map<string, SideCell | TrailingCell>();
  private boardChange: SideCell | undefined;
  private currentRefresh: Promise<void> | undefined;
  private needsRefresh = false;

  constructor(private readonly bar: Bar) {}

  /** Creates a cell for a node that the order bar's own prefab contains. */
  bindFromTemplate<Cell extends SideCell>(type: NewClass<Cell> | string, node: Node | undefined): Cell | undefined {
    const cell = node && createInstance<Cell>(type, this.bar);
    if (!cell || !node) return undefined;
    cell.boardType = this.bar.boardType;
    cell.bindNode(node);
    this.leading.push(cell);
    return cell;
  }

  /**
   * Creates missing cells and removes those that are no longer needed. If a refresh is already running, starts another
   * one after it.
   */
  refresh(): Promise<void> {
    this.needsRefresh = this.currentRefresh !== undefined;
    this.currentRefresh ??= this.updateCells().finally(() => {
      this.currentRefresh = undefined;
      if (this.needsRefresh) void this.refresh();
    });
    return this.currentRefresh;
  }

  /** The cell that leads to another board. undefined if it is hidden. */
  get boardSwitchCell(): SideCell | undefined {
    return this.boardChange?.canShow() ? this.boardChange : undefined;
  }

  /** The cells to the left of the orders. Hidden cells are included only if they keep their space. */
  get visibleCells(): SideCell[] {
    return this.leading.filter((cell) => cell.canShow() || cell.needCountWidth?.());
  }

  /** Shows the cells that are needed and inside the visible part of the bar. Hides the others. */
  cull(isInWindow: (cell: SideCell) => boolean): void {
    for (const cell of this.leading) {
      const isWanted = cell.canShow();
      if (isWanted && isInWindow(cell)) cell.showView();
      else cell.hideView();
      if (isWanted && !this.shownCells.has(cell)) playAppearance(cell);
      if (isWanted) this.shownCells.add(cell);
      else this.shownCells.delete(cell);
    }
  }

  private async updateCells(): Promise<void> {
    await this.logErrors('BoardChangeView', () => this.addBoardChange());
    for (const [name, row] of entranceRows.inOrder) {
      await this.logErrors(name, () => this.updateEntrance(name, row.cell, this.isWanted(row)));
    }
    for (const [name, row] of trailingRows.inOrder) {
      await this.logErrors(name, () => this.updateTrailing(name, row.cell, this.isWanted(row)));
    }
  }

  private isWanted(row: { readonly boards: readonly BoardType[]; isWanted(): boolean }): boolean {
    return row.boards.includes(this.bar.boardType) && row.isWanted();
  }

  private async updateEntrance(name: string, Cell: SideCellClass<SideCell>, isWanted: boolean): Promise<void> {
    const existingCell = this.entranceMap.get(name);
    if (!isWanted && existingCell) this.removeCell(existingCell, this.leading, () => this.entranceMap.delete(name));
    if (!isWanted || existingCell) return;
    await this.createCell(name, Cell, this.entranceMap, (cell) => {
      cell.refreshCall = () => void this.refresh();
      insertInOrder(cell, this.leading, this.entranceMap);
      this.bar.arrange(true);
      cell.onCreateRefresh?.();
    });
  }

  /** Creates the cell that leads to another board, if a live event has its own board. */
  private async addBoardChange(): Promise<void> {
    if (this.boardChangeByName.size || !eventBoardSwitch.ask()) return;
    await this.createCell('BoardChangeView', BoardChangeView, this.boardChangeByName, (cell) => {
      this.boardChange = cell;
      this.leading.unshift(cell);
      this.bar.arrange(true);
    });
  }

  private async updateTrailing(name: string, Cell: SideCellClass<TrailingCell>, isWanted: boolean): Promise<void> {
    const existingCell = this.trailingByName.get(name);
    if (!isWanted && existingCell) this.removeCell(existingCell, this.trailing, () => this.trailingByName.delete(name));
    if (!isWanted || existingCell) return;
    await this.createCell(name, Cell, this.trailingByName, (cell) => {
      cell.onAnimationOver = () => this.bar.arrange(true);
      insertInOrder(cell, this.trailing, this.trailingByName);
      this.bar.arrange(true);
    });
  }

  /**
   * Creates a cell and loads its prefab. Then calls `onLoaded` if the cell is still needed. Resolves after the first
   * attempt to load the prefab, without waiting for retries.
   */
  private async createCell<Cell extends SideCell | TrailingCell>(
    name: string,
    Cell: SideCellClass<Cell>,
    cellsByName: Map<string, SideCell | TrailingCell>,
    onLoaded: (cell: Cell) => void,
  ): Promise<void> {
    const cell = new Cell(this.bar);
    cellsByName.set(name, cell);
    // False if the cell was removed or the bar was destroyed while the prefab was loading.
    const isWanted = () => this.bar.isValid() && cellsByName.get(name) === cell;
    const load = async () => cell.loadPrefab?.() ?? Cell.loadPrefab?.();
    const { result: loadedPrefab, firstAttempt } = startRetriedLoad(`The prefab of the cell ${name}`, load, isWanted);
    void loadedPrefab.then((prefab) =>
      this.logErrors(name, async () => {
        if (prefab && isWanted()) {
          onLoaded(this.bind(cell, prefab));
          return;
        }
        if (cellsByName.get(name) === cell) cellsByName.delete(name);
        this.bar.removeChildView(cell);
      }),
    );
    await firstAttempt;
  }

  private bind<Cell extends SideCell | TrailingCell>(cell: Cell, prefab: Prefab): Cell {
    const node = instantiate(prefab);
    cell.boardType = this.bar.boardType;
    this.bar.strip.addChild(node);
    node.y = this.bar.cellCenterHeight;
    cell.bindNode(node);
    return cell;
  }

  private removeCell<Cell extends ChildView>(cell: Cell, list: Cell[], removeFromMap: () => void): void {
    removeFromMap();
    const index = list.indexOf(cell);
    if (index < 0) return;
    list.splice(index, 1);
    cell.destroy();
    this.bar.arrange(true);
  }

  private async logErrors(name: string, step: () => Promise<void>): Promise<void> {
    try {
      await step();
    } catch (error) {
      Logger.error(`The cell ${name} of the order bar failed.`, error);
    }
  }
}

/**
 * Inserts the cell in the sequence in which the cells were created. Their prefabs can be loaded in another sequence.
 */
function insertInOrder<Cell>(cell: Cell, cells: Cell[], cellsByName: ReadonlyMap<string, Cell>): void {
  const orderedCells = [...cellsByName.values()];
  const followingCells = orderedCells.slice(orderedCells.indexOf(cell) + 1);
  const next = cells.findIndex((each) => followingCells.includes(each));
  cells.splice(next < 0 ? cells.length : next, 0, cell);
}

function playAppearance({ node }: SideCell): void {
  if (!node?.activeInHierarchy) return;
  node.scale = 0.2;
  tween(node).to(0.22, { scale: 1 }, { easing: 'backOut' }).start();
}
