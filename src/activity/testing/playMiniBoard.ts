import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { DragResult } from '#board/items/ItemDefine';
import { BoardRules } from '#board/rules/BoardRules';
import type { MergeResult } from '#board/rules/MergeResult';
import type { BoardInPlay } from '#board/rules/moves/BoardInPlay';
import { mergeItems } from '#board/rules/moves/mergeItems';
import { PlayerManager } from '#data/PlayerManager';
import { ZERO } from '#engine/math';
import { gridsWithTopItem, type MiniBoardRules, placeNextItem } from '../kit/board/miniBoard';

const CELL = { width: 95, height: 95 };

/**
 * Plays an event's small board like a bot: merges equal items and hands in items with the ID `topItemId`, until no
 * further item can be placed.
 */
export function playMiniBoard(rules: MiniBoardRules, onMerged = (_result: MergeResult): void => {}): BoardInPlay {
  const board = boardWithoutPage(rules);
  const { gameBoard } = board.boardData;
  const findPair = (): readonly [GameBoardGrid, GameBoardGrid] | undefined => {
    const itemGrids = gameBoard.boardGrids.filter(({ isItemValid }) => isItemValid);
    // Frozen items can't be moved, but an equal item can be merged into them.
    for (const from of itemGrids.filter(({ item }) => !item?.isFrozen)) {
      const to = itemGrids.find((each) => board.rules.drag.predictDragResult(from, each) === DragResult.Merge);
      if (to) return [from, to];
    }
    return undefined;
  };
  for (;;) {
    for (const grid of gridsWithTopItem(board.boardData, rules.topItemId)) rules.handIn(grid);
    const found = findPair();
    if (found) onMerged(mergeItems(board, ...found));
    else if (!placeNextItem(board, rules, ZERO)) return board;
  }
}

export function boardWithoutPage({ boardData, boardSize }: MiniBoardRules): BoardInPlay {
  if (!boardData) throw new Error('The rules of the event have no board in the save.');
  const { gameBoard } = boardData;
  if (!gameBoard.isInit) boardData.initBoardData();
  return {
    boardData,
    rules: new BoardRules({ gameBoard, boardSize, boardGridSize: CELL }),
    addToReceivedItems: (itemId, source) => PlayerManager.instance?.userData.unclaimedData.addItem(itemId, source),
    toWorld: (point) => point,
  };
}
