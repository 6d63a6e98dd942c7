import type { Prefab } from '#engine/assets/assets';
import type { Rect } from '#engine/math';
import type { ChildView } from '#framework/views/ChildView';

/** What the order bar asks of a button or an entrance among the orders. */
export interface SideCell extends ChildView {
  /** Nothing for cells that are part of the bar's own template. */
  loadPrefab?(): Promise<Prefab | undefined>;
  /** It wants to be seen now. */
  canShow(): boolean;
  /** It keeps its room while it does not want to be seen. */
  needCountWidth?(): boolean;
  /** In the world. */
  getViewRect(): Rect;
  showView(): void;
  hideView(): void;
  /** Runs once, after it was made. */
  onCreateRefresh?(): void;
  /** The bar has moved it. */
  layoutView?(): void;
}

/** What stands behind the last order: the piggy bank and the main pass. */
export interface TrailingCell extends ChildView {
  loadPrefab?(): Promise<Prefab | undefined>;
  readonly isAnimating: boolean;
  onAnimationOver?: (cell: TrailingCell) => void;
  moveTo(x: number, done?: () => void): void;
  resetOrgPos(x: number): void;
}
