import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { ItemView } from '../items/ItemView';

export enum AnimationStage {
  None = 0,
  Start = 1,
  Animating = 2,
  Over = 3,
}

/** One moving copy of an item view, from its start until it lands. */
export class ItemViewAnimation {
  stage = AnimationStage.None;
  /** Where the copy lands, once known. */
  targetGrid: GameBoardGrid | undefined;

  constructor(
    readonly animatingItemView: ItemView,
    /** The cell's own view, which waits hidden; only drags have one. */
    readonly itemView?: ItemView,
  ) {}

  concerns(grid: GameBoardGrid): boolean {
    const own = this.itemView ?? this.animatingItemView;
    return !!own.boardGrid?.equalTo(grid) || !!this.targetGrid?.equalTo(grid);
  }
}
