import type { Point } from '#engine/math';
import { type LeavingItem, type MarkEnd, marksLeft } from '../../boardMoments';
import { withMarks } from '../../marks/settleMarks';
import type { BoardInPlay } from './BoardInPlay';

/** Things leave the board: the events pay for what some of them wear. `from` is in the board's space. */
export function leaveWithMarks(
  board: Pick<BoardInPlay, 'boardData' | 'toWorld'>,
  items: readonly Partial<LeavingItem>[],
  end: MarkEnd,
  from: Point,
): void {
  const marked = withMarks(items);
  if (marked.length > 0) marksLeft.emit(marked, end, board.toWorld(from), board.boardData.boardType);
}
