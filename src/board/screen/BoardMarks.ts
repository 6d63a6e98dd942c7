import { startGuide } from '#common/guides';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { type LeavingItem, type MarkEnd, marksLeft, rareMarkAppeared } from '../boardMoments';
import type { BaseItem } from '../items/BaseItem';
import type { BaseActivityPayload } from '../marks/BaseActivityPayload';
import { withMarks } from '../marks/settleMarks';
import type { MergeResult } from '../rules/MergeResult';
import type { GameBoardView } from './GameBoardView';

/** Butterflies and balloons of live events: they settle on merged items, and the events are told when they leave. */
export class BoardMarks {
  constructor(private readonly board: GameBoardView) {}

  appear(result: MergeResult, item: BaseItem | undefined): void {
    const { butterFly, balloon } = item?.payload ?? {};
    const { activityIcon, animation } = this.board.layers;
    if (butterFly?.isValid && butterFly === result.butterFly) {
      PlayerManager.sync();
      void this.show(butterFly, (at) => {
        activityIcon.refreshButterFlyAt(at, true);
        startGuide('checkButterFlyAppearGuide');
      });
    }
    if (balloon?.isValid && balloon === result.balloon) {
      void this.show(balloon, (at) => {
        void animation.showLimitBalloonAnimationAtVector(at);
        activityIcon.refreshBalloonAt(at, true);
        startGuide('checkBalloonAppearGuide');
      });
    }
  }

  leave(items: readonly Partial<LeavingItem>[], end: MarkEnd, from: Point): void {
    const marked = withMarks(items);
    if (marked.length > 0) marksLeft.emit(marked, end, this.board.toWorld(from), this.board.boardData.boardType);
  }

  /** Its thing may have moved meanwhile, or have gone with it. */
  private async show(mark: BaseActivityPayload, show: (at: Point) => void): Promise<void> {
    const introduction = rareMarkAppeared.ask(mark);
    if (introduction) await introduction;
    if (!this.board.isValid()) return;
    const grid = this.board.gameBoard.boardGrids.find(({ item }) => {
      const { butterFly, balloon } = item?.payload ?? {};
      return mark === butterFly || mark === balloon;
    });
    if (!grid) return;
    if (introduction) this.board.selection.select(grid);
    show(grid.vector);
  }
}
