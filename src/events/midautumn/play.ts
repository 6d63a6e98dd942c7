import type { EventPlay } from '#activity/testing/EventPlayContext';
import { playMiniBoard } from '#activity/testing/playMiniBoard';
import { applyProduction } from '#board/rules/moves/applyProduction';
import { ProcessorsDispatcher } from '#board/rules/processors/ProcessorsDispatcher';
import { ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';

/** Bot: moves items from the bag to the board and merges them, and uses the items of the firecracker. */
export const play: EventPlay = () => {
  const rules = Entry.getController('MidAutumnController');
  const record = rules?.record;
  if (!rules || !record) throw new Error('MidAutumnController or its record is missing.');
  const { firecracker } = rules;
  const merge = () => playMiniBoard(rules, ({ dragItem }) => void firecracker.shortenFuse(dragItem?.itemId));
  firecracker.startFirst();
  const board = merge();
  firecracker.burst(board, ZERO);
  // Uses energy and similar items at once.
  for (const grid of board.boardData.gameBoard.boardGrids) {
    if (grid.isResource) applyProduction(board, ProcessorsDispatcher.itemBorn(grid.item).setBornGrid(grid));
  }
  merge();
  return { light: rules.level, prizes: record.getRewardCount };
};
