import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { DragResult } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import { DragItemHandler } from '#board/rules/handlers/DragItemHandler';
import { type MiniBoard, topsOf } from '../kit/MiniBoardPage';

interface Board extends Pick<MiniBoard, 'size' | 'top' | 'onTop'> {
  readonly data: BaseBoardData;
  /** Pays for the next thing that comes onto the board, or takes it out of the bag. */
  next(): string | undefined;
}

/** What a bot does on an event's small board: it merges whatever is equal, and hands in the best. */
export function playMiniBoard({ data, size, top, onTop, next }: Board): void {
  const { gameBoard } = data;
  if (!gameBoard.isInit) data.initBoardData();
  const drag = new DragItemHandler({ gameBoard, boardSize: size, boardGridSize: { width: 95, height: 95 } });
  const options = { isAutoMerge: false, autoMergeStep: 0, boardType: data.boardType };
  const pair = (): readonly [GameBoardGrid, GameBoardGrid] | undefined => {
    const lying = gameBoard.boardGrids.filter(({ isItemValid }) => isItemValid);
    // What lies below ice is freed by its like.
    for (const from of lying.filter(({ item }) => !item?.isFrozen)) {
      const to = lying.find((each) => drag.predictDragResult(from, each) === DragResult.Merge);
      if (to) return [from, to];
    }
    return undefined;
  };
  for (;;) {
    for (const grid of topsOf(data, top)) onTop(grid);
    const found = pair();
    if (found) {
      drag.mergeBoardGridWith(...found, options);
      continue;
    }
    const free = gameBoard.boardGrids.find(({ isEmpty }) => isEmpty);
    const id = free && next();
    if (!id) return;
    free.item = newItem(id);
  }
}
