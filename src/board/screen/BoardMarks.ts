import { startGuide } from '#common/guides';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { type MarkEnd, marksLeft } from '../boardMoments';
import type { BaseItem } from '../items/BaseItem';
import type { MergeResult } from '../rules/MergeResult';
import type { GameBoardView } from './GameBoardView';

/** Butterflies and balloons of live events: they settle on merged items, and the events are told when they leave. */
export class BoardMarks {
  constructor(private readonly board: GameBoardView) {}

  /** The item may have moved while the merge was shown, so the mark goes to the item, not to the cell. */
  settle(result: MergeResult, item: BaseItem | undefined): void {
    if (!item?.isValid || item.isFrozen) return;
    const at = this.board.gameBoard.boardGrids.find((grid) => grid.item === item)?.vector;
    const { activityIcon } = this.board.layers;
    if (result.butterFly?.isValid) {
      item.payload.butterFly = result.butterFly;
      result.butterFly.startCounting(item.colorButterFlyCountDownInterval);
      if (at) activityIcon.refreshButterFlyAt(at, true);
      startGuide('checkButterFlyAppearGuide');
      PlayerManager.sync();
    }
    if (result.balloon?.isValid && !item.isTopOfTheLine) {
      item.payload.balloon = result.balloon;
      result.balloon.startCounting(item.limitBalloonCountDownInterval);
      if (at) activityIcon.refreshBalloonAt(at, true);
      startGuide('checkBalloonAppearGuide');
    }
  }

  leave(items: readonly (BaseItem | undefined)[], end: MarkEnd, from: Point): void {
    const marked = items.flatMap((item) => (item?.payload.hasButterFly || item?.payload.hasBalloon ? [item] : []));
    if (marked.length > 0) marksLeft.emit(marked, end, this.board.toWorld(from));
  }
}
