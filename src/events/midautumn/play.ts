import type { Play } from '#activity/testing/EventRun';
import { playMiniBoard } from '#activity/testing/playMiniBoard';
import { MiniBoardSize } from '#board/grid/BoardSizes';
import { newItem } from '#board/items/newItem';
import { Entry } from '#framework/Entry';

/** Empties the bag onto the board, uses what the firecracker has thrown, and hands in the best light. */
export const play: Play = () => {
  const rules = Entry.getController('MidAutumnController');
  const record = rules?.record;
  if (!rules || !record) throw new Error('There is no mini board.');
  const { board: data, bag } = record;
  const merge = () =>
    playMiniBoard({
      data,
      size: MiniBoardSize,
      top: rules.top,
      onTop: (grid) => rules.handIn(grid),
      next() {
        const id = bag.firstItemId;
        return id && bag.takeItemWithId(id) ? id : undefined;
      },
    });
  const grids = data.gameBoard.boardGrids;
  merge();
  rules.firecracker.hangFirst();
  const free = () => data.gameBoard.boardGrids.filter(({ isEmpty }) => isEmpty);
  const burst = free().length >= rules.firecracker.room ? rules.firecracker.burst() : undefined;
  const isIced = grids.some((grid) => grid.isSealed);
  for (const id of isIced ? [] : (burst?.sealed ?? [])) {
    const [grid] = free();
    const item = newItem(id);
    item?.transformToSealed();
    if (grid) grid.item = item;
  }
  for (const id of burst?.free ?? []) {
    const [grid] = free();
    if (grid) grid.item = newItem(id);
  }
  // Gifts are used up at once.
  for (const grid of data.gameBoard.boardGrids) if (grid.isResource) grid.clearItem();
  merge();
  return { light: rules.level, prizes: record.getRewardCount };
};
