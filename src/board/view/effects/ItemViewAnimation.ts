import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { ItemView } from '../items/ItemView';

export enum AnimationStage {
  None = 0,
  Start = 1,
  Animating = 2,
  Over = 3,
}

/** The animation of one moving item. It moves a copy of the item's view. */
export class ItemViewAnimation {
  stage = AnimationStage.None;
  /**
   * The cell that the copy moves to. undefined while the player drags the item, or if the copy moves to something else,
   * such as the warehouse's button.
   */
  targetGrid: GameBoardGrid | undefined;

  constructor(
    readonly animatingItemView: ItemView,
    /** The cell's own view, which is hidden during a drag. Missing if the item is not dragged. */
    readonly itemView?: ItemView,
  ) {}

  concerns(grid: GameBoardGrid): boolean {
    const sourceView = this.itemView ?? this.animatingItemView;
    return !!sourceView.boardGrid?.equalTo(grid) || !!this.targetGrid?.equalTo(grid);
  }
}
