/*
 * Plays random merges on a page's board and keeps a list of the item ids that must be there
 * afterwards. `begin` takes the ids from the save, then `move` changes the board through the
 * game's own handlers and the list by hand. Comparing `expected` with `read` thus shows lost or
 * doubled items.
 */
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { UserDataModel } from '#data/UserDataModel';
import type { RandomGenerator } from '#framework/utils/RandomGenerator';
import type { GamePage } from './GamePage';

const CELL = { width: 90, height: 90 };
const WHEAT = '10001';

/** Makes moves on the board of a running game, and remembers which items must be on the board. */
export class BoardMoves {
  private items: string[] = [];

  constructor(private readonly random: RandomGenerator) {}

  begin(page: GamePage): void {
    this.items = BoardMoves.read(page.save.userData);
  }

  /** Item ids on the board of a save. */
  static read({ boardData }: UserDataModel): string[] {
    // Cells without an item give an empty array, which `flatMap` drops. Sorting makes the result
    // independent of where the items lie.
    return boardData?.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []).sort() ?? [];
  }

  expected(): string[] {
    return [...this.items].sort();
  }

  /** Merges two matching items. If there are none, adds a new item. */
  move({ save, game }: GamePage): void {
    const { board } = game;
    const gameBoard = save.userData.boardData?.gameBoard;
    if (!gameBoard) throw new Error('The save has no board.');
    gameBoard.initBoardSize(board.BoardSize, CELL, 1, 15);
    const context = { gameBoard, boardSize: board.BoardSize, boardGridSize: CELL };
    const drag = new board.DragItemHandler(context);
    const grids = this.shuffled(gameBoard.boardGrids.filter(({ isEmpty, item }) => !isEmpty && !item?.isFrozen));
    for (const from of grids) {
      const to = grids.find((grid) => drag.predictDragResult(from, grid) === board.DragResult.Merge);
      if (!to) continue;
      // Taken before the merge, so that the ids do not depend on what it leaves in the two cells.
      const pair = [from.item?.itemId, to.item?.itemId];
      const { isSuccess, nextItemId } = drag.mergeBoardGridWith(from, to, board.plainMerge);
      if (!isSuccess || !nextItemId) throw new Error(`${pair.join(' and ')} did not merge.`);
      // Removes one entry for each id, so duplicates count: of three `10001`, a merge of two
      // leaves one.
      for (const id of pair) this.items.splice(this.items.indexOf(id ?? ''), 1);
      this.items.push(nextItemId);
      return;
    }
    const wheat = board.ItemFactory.createItem(WHEAT);
    const put = wheat && new board.PutItemHandler(context).putItemFromPosition(wheat, { x: 300, y: 300 });
    if (put?.isSuccess) this.items.push(WHEAT);
  }

  /**
   * Draws one number per cell before sorting, so the same random sequence gives the same order.
   */
  private shuffled(grids: readonly GameBoardGrid[]): readonly GameBoardGrid[] {
    return grids
      .map((grid) => ({ grid, at: this.random.random() }))
      .sort((a, b) => a.at - b.at)
      .map(({ grid }) => grid);
  }
}
