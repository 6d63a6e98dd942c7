import type { Prefab } from '#engine/assets/assets';
import type { Rect } from '#engine/math';
import type { BoardType } from '#framework/BoardType';
import type { ChildView } from '#framework/views/ChildView';

/** What the order bar asks of a button or an entrance among the orders. */
export interface SideCell extends ChildView {
  /** The bar's own; set before the cell is bound. */
  boardType?: BoardType;
  /** Nothing for cells that are part of the bar's own template. */
  loadPrefab?(): Promise<Prefab | undefined>;
  /** It wants to be seen now. */
  canShow(): boolean;
  /** It keeps its room while it does not want to be seen. */
  needCountWidth?(): boolean;
  /** In the world. */
  getViewRect(): Rect;
  /** What a guide points at, if not the whole cell; events use either name. */
  getGuideRect?(): Rect;
  getGuideWordRect?(): Rect;
  showView(): void;
  hideView(): void;
  /** Runs once, after it was made. */
  onCreateRefresh?(): void;
  /** While an order can be handed in, nothing beside it asks for the player's eye. */
  setCalm?(isCalm: boolean): void;
  /** The bar has moved it. */
  layoutView?(): void;
  /** Set by the bar: the cell is no longer wanted, or others are. */
  refreshCall?: (() => void) | undefined;
  /** The player has come to the board: the cell that waits for timed orders goes on counting. */
  tryStartPrepareCountdown?(): void;
  /** A run of timed orders is settled: the entrance opens its pass if something waits there. */
  tryAutoShowPassCard?(): void;
}

/** What stands behind the last order: the piggy bank and the main pass. */
export interface TrailingCell extends ChildView {
  /** The bar's own; set before the cell is bound. */
  boardType?: BoardType;
  loadPrefab?(): Promise<Prefab | undefined>;
  readonly isAnimating: boolean;
  onAnimationOver?: (cell: TrailingCell) => void;
  moveTo(x: number, done?: () => void): void;
  resetOrgPos(x: number): void;
  /** The bar has scrolled: what shows itself in front stays where the player sees it. */
  onScroll?(): void;
}
