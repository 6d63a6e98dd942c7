import type { Prefab } from '#engine/assets/assets';
import type { Rect } from '#engine/math';
import type { BoardType } from '#framework/constants/BoardType';
import type { ChildView } from '#framework/views/ChildView';

/** A button or an entrance before the orders on the order bar. */
export interface SideCell extends ChildView {
  /** Board of the order bar. Set before the node is bound. */
  boardType?: BoardType;
  /**
   * Loads the prefab of the cell. Missing if the order bar's own prefab contains the cell, or if the class has a static
   * `loadPrefab`.
   */
  loadPrefab?(): Promise<Prefab | undefined>;
  /** If this returns false, the bar hides the cell, but does not remove it. */
  canShow(): boolean;
  /** True if the cell needs its space on the bar even while it is hidden. */
  needCountWidth?(): boolean;
  /** World coordinates of the cell. */
  getViewRect(): Rect;
  /**
   * Area at which a tutorial points, in world coordinates. If missing, `getGuideWordRect` is used, or else
   * `getViewRect`.
   */
  getGuideRect?(): Rect;
  getGuideWordRect?(): Rect;
  showView(): void;
  hideView(): void;
  /** Called when an entrance has been added to the bar. */
  onCreateRefresh?(): void;
  /**
   * Called with true while an order can be handed in. The cell then stops its animation, which would distract the
   * player.
   */
  setAnimationPaused?(isPaused: boolean): void;
  /** Called when the bar has set the position of the cell. */
  layoutView?(): void;
  /** Set by the bar. The cell calls it when entrances must be added or removed. */
  refreshCall?: (() => void) | undefined;
  /** Called when the order bar opens, and when the player has seen the result of a round of timed orders. */
  tryStartPrepareCountdown?(): void;
  /**
   * Called when the player has seen the result of a round of timed orders. The entrance can then open the event's pass.
   */
  tryAutoShowPassCard?(): void;
}

/** A cell behind the last order: the piggy bank or the daily tasks. */
export interface TrailingCell extends ChildView {
  /** Board of the order bar. Set before the node is bound. */
  boardType?: BoardType;
  loadPrefab?(): Promise<Prefab | undefined>;
  readonly isAnimating: boolean;
  onAnimationOver?: (cell: TrailingCell) => void;
  moveTo(x: number, done?: () => void): void;
  resetOrgPos(x: number): void;
  /** Called when the bar has scrolled, so that a cell in front of the others can keep its position on the screen. */
  onScroll?(): void;
}
