import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { ChildView } from '#framework/views/ChildView';

/** The mark of a live event over one cell; the event brings the class. */
export interface MarkView extends ChildView {
  boardGrid: GameBoardGrid | undefined;
  /** `appears` plays its entrance. */
  refresh(appears?: boolean): void;
  reset(): void;
  inAnimating?(): boolean;
  playDisappearAnimation?(): Promise<void>;
}
