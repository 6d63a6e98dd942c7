import type { WareObject } from '#data/parts/WareObject';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { LeaveReason, markedItemsLeft } from '../../boardMoments';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import { getItemsWithMarks } from '../../marks/mergeMarks';
import type { BoardInPlay } from './BoardInPlay';

/** An order takes what lies in these cells, and events pay for what it carries. */
export function takeItems(board: Pick<BoardInPlay, 'boardData' | 'toWorld'>, grids: readonly GameBoardGrid[]): void {
  // A special mark goes last: it may run away to another thing, but not to one that goes along.
  const isSpecial = ({ item }: GameBoardGrid) => Number(item?.payload.special !== undefined);
  for (const grid of grids.toSorted((a, b) => isSpecial(a) - isSpecial(b))) {
    const { item } = grid;
    const marked = getItemsWithMarks([{ item, grid }]);
    if (marked.length)
      markedItemsLeft.emit(marked, LeaveReason.Taken, board.toWorld(grid.center), board.boardData.boardType);
    item?.stopPlaying();
    grid.clearItem();
  }
}

/** The same for a slot of the warehouse; its door stands at that point of the world. */
export function takeStoredItem(slot: WareObject, door: Point): void {
  const { itemData: item } = slot;
  slot.itemData = undefined;
  const marked = getItemsWithMarks([{ item }]);
  if (marked.length) markedItemsLeft.emit(marked, LeaveReason.Merged, door, BoardType.MAIN);
  item?.stopPlaying();
}
