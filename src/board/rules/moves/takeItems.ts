import type { WareObject } from '#data/parts/WareObject';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { LeaveReason, markedItemsLeft } from '../../boardMoments';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import { getItemsWithMarks } from '../../marks/mergeMarks';
import type { BoardInPlay } from './BoardInPlay';

/** Removes the items of these cells, and reports their marks to live events. */
export function takeItems(board: Pick<BoardInPlay, 'boardData' | 'toWorld'>, grids: readonly GameBoardGrid[]): void {
  // Items with a special mark are removed last. The event can then move the mark only to an item that stays on the
  // board.
  const isSpecial = ({ item }: GameBoardGrid) => Number(item?.payload.special !== undefined);
  for (const grid of grids.toSorted((a, b) => isSpecial(a) - isSpecial(b))) {
    const { item } = grid;
    const marked = getItemsWithMarks([{ item, grid }]);
    if (marked.length)
      markedItemsLeft.emit(marked, LeaveReason.Taken, board.toWorld(grid.center), board.boardData.boardType);
    grid.discardItem();
  }
}

/**
 * Removes an item from the warehouse for an order. `position` is where the button of the warehouse is, in world
 * coordinates.
 */
export function takeStoredItem(slot: WareObject, position: Point): void {
  const { itemData: item } = slot;
  slot.itemData = undefined;
  const marked = getItemsWithMarks([{ item }]);
  if (marked.length) markedItemsLeft.emit(marked, LeaveReason.Merged, position, BoardType.MAIN);
  item?.stopPlaying();
}
