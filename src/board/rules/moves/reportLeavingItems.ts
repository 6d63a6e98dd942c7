import type { Point } from '#engine/math';
import { type LeaveReason, type LeavingItem, markedItemsLeft } from '../../boardMoments';
import { getItemsWithMarks } from '../../marks/mergeMarks';
import type { BoardInPlay } from './BoardInPlay';

/**
 * Tells live events that items with a butterfly or a balloon are gone. Ignores other items. `from` is in board
 * coordinates.
 */
export function reportLeavingItems(
  board: Pick<BoardInPlay, 'boardData' | 'toWorld'>,
  items: readonly Partial<LeavingItem>[],
  end: LeaveReason,
  from: Point,
): void {
  const marked = getItemsWithMarks(items);
  if (marked.length > 0) markedItemsLeft.emit(marked, end, board.toWorld(from), board.boardData.boardType);
}
