/*
 * Keeps one mark view per board cell for a single event, built from pooled nodes of the event's
 * prefab. `refresh()` drives everything: it loads the prefab if necessary, creates the views once
 * and then updates them, or removes them and releases the prefab when the event is closed. The
 * position of a view in the list matches that of its cell in `boardGrids`.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { MarkDefinition } from '#board/marks/markDefinitions';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { RecyclePoolManager } from '#framework/assets/RecyclePoolManager';
import { Entry } from '#framework/Entry';
import type { GameBoardGridLayer } from '../layers/GameBoardGridLayer';
import type { MarkView } from './MarkView';

/** The views of one event's marks, one for each cell. There are none while the event is closed. */
export class CellMarks {
  private readonly views: MarkView[] = [];

  constructor(
    private readonly layer: GameBoardGridLayer,
    private readonly event: MarkDefinition,
  ) {}

  get all(): readonly MarkView[] {
    return this.views;
  }

  /** Creates and updates the views if the event is open, or removes them if it is closed. */
  async refresh(): Promise<void> {
    if (!this.isOpen) {
      this.clean();
      return;
    }
    const { template } = this.event.cell;
    if (!this.pools?.isPrefabLoaded(template)) {
      await this.pools?.preloadRecyclePrefab(template, () => void this.refresh());
    }
    // The layer can be destroyed or the event can close while the prefab loads, so both are
    // checked after the wait.
    if (!this.layer.isValid() || !this.isOpen) return;
    // Another `refresh()` may have created the views during the wait. A second set would break the
    // match between index and cell.
    if (!this.views.length) this.create();
    this.refreshAll();
  }

  private create(): void {
    for (const grid of this.grids) this.generateAt(grid);
  }

  private generateAt(grid: GameBoardGrid): void {
    const node = this.pools?.syncDequeueReuseNode(this.event.cell.template);
    if (!node) return;
    const view = new this.event.cell.view(this.layer);
    node.name = this.nameFor(grid);
    this.layer.addGrid(node);
    node.position = grid.rect.center;
    view.bindNode(node);
    // A pooled node can still show its previous use, so it is reset before the view gets its cell.
    view.reset();
    view.boardGrid = grid;
    this.views.push(view);
  }

  /**
   * Names count from 1: the cell at x 0, y 2 gets the ending `_1_3`.
   */
  private nameFor({ vector }: Pick<GameBoardGrid, 'vector'>): string {
    return `${this.event.cell.node}_${vector.x + 1}_${vector.y + 1}`;
  }

  private refreshAll(): void {
    this.grids.forEach((grid, index) => {
      const view = this.views[index];
      if (!view) return;
      view.boardGrid = grid;
      // For an invalid or frozen item the view gets its cell but keeps its present look.
      if (grid.isItemValid && !grid.item?.isFrozen) view.refresh();
    });
  }

  private clean(): void {
    if (!this.views.length) return;
    // `splice(0)` empties the list at once, so that the next `refresh()` with an open event
    // creates new views.
    for (const view of this.views.splice(0)) {
      // `addGrid()` also put the node into the layer's list, which would otherwise keep destroyed
      // nodes.
      const index = view.node ? this.layer.grids.indexOf(view.node) : -1;
      if (index >= 0) this.layer.grids.splice(index, 1);
      view.destroy();
    }
    // Releases the prefab. It is loaded again if the event opens again.
    this.pools?.removeRecyclePrefab(this.event.cell.template);
    Entry.getManager(AssetsManager)?.releaseAsset(this.event.cell.template, 'prefab');
  }

  /**
   * An event without rules counts as closed.
   */
  private get isOpen(): boolean {
    return this.event.rules()?.isPlayable ?? false;
  }

  private get grids(): readonly GameBoardGrid[] {
    return this.layer.gameBoardContext.gameBoard.boardGrids;
  }

  private get pools(): RecyclePoolManager | undefined {
    return Entry.getManager(RecyclePoolManager);
  }
}
