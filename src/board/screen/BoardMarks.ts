import { startGuide } from '#common/guides';
import type { Point } from '#engine/math';
import type { LeaveReason, LeavingItem } from '../boardMoments';
import type { BaseItem } from '../items/BaseItem';
import type { BaseActivityPayload } from '../marks/BaseActivityPayload';
import { callMark, markDefinition } from '../marks/markDefinitions';
import type { MergeResult } from '../rules/MergeResult';
import { reportLeavingItems } from '../rules/moves/reportLeavingItems';
import type { GameBoardView } from './GameBoardView';

/** Shows the marks of live events on merged items, and reports marked items that leave the board. */
export class BoardMarks {
  constructor(private readonly board: GameBoardView) {}

  showNewMarks({ marks }: MergeResult, item: BaseItem | undefined): void {
    for (const mark of item?.payload.marksFromMerges ?? [])
      if (marks.marksFromMerges.includes(mark)) void this.show(mark);
  }

  reportLeaving(items: readonly Partial<LeavingItem>[], end: LeaveReason, from: Point): void {
    reportLeavingItems(this.board, items, end, from);
  }

  /**
   * Shows a new mark when the event's `onAdded()` has ended. Does nothing if the marked item has left the board by
   * then.
   */
  private async show(mark: BaseActivityPayload): Promise<void> {
    const { name } = mark;
    const introduction = callMark(name, (event) => event.onAdded?.(mark));
    if (introduction) await introduction;
    if (!this.board.isValid()) return;
    const grid = this.board.gameBoard.boardGrids.find(({ item }) => item?.payload[name] === mark);
    if (!grid) return;
    if (introduction) this.board.selection.select(grid);
    const { activityIcon, animation } = this.board.layers;
    animation.showEffectAt(name, grid.vector);
    activityIcon.markAt(name, grid.vector)?.refresh(true);
    const guide = markDefinition(name)?.guide;
    if (guide) startGuide(guide);
  }
}
