import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { RecyclePoolManager } from '#framework/assets/RecyclePoolManager';
import { Entry } from '#framework/Entry';
import { createInstance } from '#framework/registry';
import type { GameBoardGridLayer } from '../layers/GameBoardGridLayer';
import type { MarkView } from './MarkView';

export interface MarkKind {
  readonly view: string;
  readonly template: string;
  /** Cells are called `<node>_<column>_<row>`, counted from 1. */
  readonly node: string;
  isOpen(): boolean;
}

/** The marks of one event: none while it is closed, else one view for every cell. The activity icon layer owns it. */
export class CellMarks {
  private readonly views: MarkView[] = [];

  constructor(
    private readonly layer: GameBoardGridLayer,
    private readonly kind: MarkKind,
  ) {}

  get all(): readonly MarkView[] {
    return this.views;
  }

  /** Brings the views in line with the event. */
  async refresh(): Promise<void> {
    if (!this.kind.isOpen()) {
      this.clean();
      return;
    }
    if (!this.pools?.isPrefabLoaded(this.kind.template)) await this.pools?.preloadRecyclePrefab(this.kind.template);
    if (!this.layer.isValid() || !this.kind.isOpen()) return;
    if (!this.views.length) this.create();
    this.refreshAll();
  }

  private create(): void {
    for (const grid of this.grids) this.generateAt(grid);
  }

  private generateAt(grid: GameBoardGrid): void {
    const view = createInstance<MarkView>(this.kind.view, this.layer);
    const node = view && this.pools?.syncDequeueReuseNode(this.kind.template);
    if (!view || !node) {
      view?.destroy();
      return;
    }
    node.name = this.nameFor(grid);
    this.layer.addGrid(node);
    node.position = grid.rect.center;
    view.bindNode(node);
    view.reset();
    view.boardGrid = grid;
    this.views.push(view);
  }

  private nameFor({ vector }: Pick<GameBoardGrid, 'vector'>): string {
    return `${this.kind.node}_${vector.x + 1}_${vector.y + 1}`;
  }

  private refreshAll(): void {
    this.grids.forEach((grid, index) => {
      const view = this.views[index];
      if (!view) return;
      view.boardGrid = grid;
      if (grid.isItemValid && !grid.item?.isFrozen) view.refresh();
    });
  }

  private clean(): void {
    if (!this.views.length) return;
    for (const view of this.views.splice(0)) {
      const index = view.node ? this.layer.grids.indexOf(view.node) : -1;
      if (index >= 0) this.layer.grids.splice(index, 1);
      view.destroy();
    }
    // What is made next time needs its pictures loaded again.
    this.pools?.removeRecyclePrefab(this.kind.template);
    Entry.getManager(AssetsManager)?.releaseAsset(this.kind.template, 'prefab');
  }

  private get grids(): readonly GameBoardGrid[] {
    return this.layer.gameBoardContext.gameBoard.boardGrids;
  }

  private get pools(): RecyclePoolManager | undefined {
    return Entry.getManager(RecyclePoolManager);
  }
}
