import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { ChildView } from '#framework/views/ChildView';

/** The view of a live event's mark in one cell. The event implements it. */
export interface MarkView extends ChildView {
  boardGrid: GameBoardGrid | undefined;
  /** Updates the mark. `appears` is true if the item has just got the mark, which can then be animated. */
  refresh(appears?: boolean): void;
  reset(): void;
  inAnimating?(): boolean;
  playDisappearAnimation?(): Promise<void>;
}
