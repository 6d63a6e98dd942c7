import type { EventPlay } from '#activity/testing/EventPlayContext';
import { playMiniBoard } from '#activity/testing/playMiniBoard';
import { applyProduction } from '#board/rules/moves/applyProduction';
import { ProcessorsDispatcher } from '#board/rules/processors/ProcessorsDispatcher';
import { ZERO } from '#engine/math';
import { Entry } from '#framework/Entry';

/** Bot: puts the items of the bag on the mini board and merges them. Also uses the items that the firecracker drops. */
export const play: EventPlay = () => {
  const rules = Entry.getController('MidAutumnController');
  const record = rules?.record;
  if (!rules || !record) throw new Error('MidAutumnController or its record is missing.');
  const { firecracker } = rules;
  const merge = () => playMiniBoard(rules, ({ dragItem }) => void firecracker.shortenFuse(dragItem?.itemId));
  firecracker.startFirst();
  const board = merge();
  firecracker.burst(board, ZERO);
  // Uses the items that contain a resource, such as energy.
  for (const grid of board.boardData.gameBoard.boardGrids) {
    if (grid.isResource) applyProduction(board, ProcessorsDispatcher.itemBorn(grid.item).setBornGrid(grid));
  }
  merge();
  return { light: rules.level, prizes: record.getRewardCount };
};
