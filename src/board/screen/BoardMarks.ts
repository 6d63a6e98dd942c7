import { startGuide } from '#common/guides';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { type LeavingItem, type MarkEnd, marksLeft } from '../boardMoments';
import type { BaseItem } from '../items/BaseItem';
import { withMarks } from '../marks/settleMarks';
import type { MergeResult } from '../rules/MergeResult';
import type { GameBoardView } from './GameBoardView';

/** Butterflies and balloons of live events: they settle on merged items, and the events are told when they leave. */
export class BoardMarks {
  constructor(private readonly board: GameBoardView) {}

  /** The item may have moved while the merge was shown. */
  appear(result: MergeResult, item: BaseItem | undefined): void {
    const at = this.board.gameBoard.boardGrids.find((grid) => grid.item && grid.item === item)?.vector;
    const { butterFly, balloon } = item?.payload ?? {};
    if (!at) return;
    const { activityIcon } = this.board.layers;
    if (butterFly?.isValid && butterFly === result.butterFly) {
      activityIcon.refreshButterFlyAt(at, true);
      startGuide('checkButterFlyAppearGuide');
      PlayerManager.sync();
    }
    if (balloon?.isValid && balloon === result.balloon) {
      activityIcon.refreshBalloonAt(at, true);
      startGuide('checkBalloonAppearGuide');
    }
  }

  leave(items: readonly Partial<LeavingItem>[], end: MarkEnd, from: Point): void {
    const marked = withMarks(items);
    if (marked.length > 0) marksLeft.emit(marked, end, this.board.toWorld(from), this.board.boardData.boardType);
  }
}
