/*
 * Builds five views for a board cell, one in each of the background, status, item, cover and
 * prompt layers, and ties them to the cell's grid. Later refreshes take cell positions and ask the
 * layers to redraw what is there. Refreshes of covers, marks and effects leave out the cell whose
 * item is dragged, so what temporaryHide has hidden stays hidden during the drag. Item views are
 * refreshed on a separate path without this filter.
 */
import type { Point } from '#engine/math';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { addToCollectionBook } from '../rules/moves/placeItem';
import { CoverView } from '../view/cells/CoverView';
import type { CustomBGType } from '../view/cells/CustomBGType';
import { GridView } from '../view/cells/GridView';
import { PromptView } from '../view/cells/PromptView';
import { StatusView } from '../view/cells/StatusView';
import { ItemView } from '../view/items/ItemView';
import type { GameBoardView } from './GameBoardView';

/** Creates the views of the board's cells, and updates them. */
export class BoardCells {
  constructor(private readonly board: GameBoardView) {}

  /**
   * Skips positions without a grid, so a row may have gaps. With a width of 7, row 2 tries x from
   * 0 to 6 at y = 2.
   */
  createRow(row: number): void {
    const { boardSize, gameBoard } = this.board;
    for (let column = 0; column < boardSize.width; column++) {
      const grid = gameBoard.gridAt({ x: column, y: row });
      if (grid) this.createCell(grid);
    }
  }

  /** Updates the covers, marks and effects of these cells. Skips the cell whose item is dragged. */
  refreshGridDisplay(vectors: readonly Point[]): void {
    const visibleVectors = this.withoutDragged(vectors);
    this.refreshWithoutMarks(visibleVectors);
    const { activityIcon } = this.board.layers;
    for (const vector of visibleVectors) activityIcon.refreshMarksAt(vector);
  }

  /**
   * Does the work of refreshGridDisplay except for the marks of the activityIcon layer. It filters
   * out the dragged cell itself, because it can also be called directly with unfiltered positions.
   */
  refreshWithoutMarks(vectors: readonly Point[]): void {
    // A refresh can follow an awaited animation, and by then the board may no longer be valid.
    if (!this.board.isValid()) return;
    const { status, background, cover, prompt, animation } = this.board.layers;
    const visibleVectors = this.withoutDragged(vectors);
    this.board.orders.refreshTaskStatusFlagAt(visibleVectors);
    for (const vector of visibleVectors) {
      status.refreshStatusAt(vector);
      background.refreshGridAt(vector);
      cover.refreshCoverAt(vector);
      prompt.refreshPromptAt(vector);
      animation.refreshProduceAnimationAtVector(vector);
      animation.refreshEffectsAt(vector);
    }
  }

  /**
   * Starts the refreshes without waiting for them. Use refreshAll where later steps need finished
   * item views.
   */
  refreshItems(vectors: readonly Point[]): void {
    for (const vector of vectors) void this.board.layers.item.refreshItemAt(vector);
  }

  /** Hides the covers, marks and effects of these cells. The next refresh shows them again. */
  temporaryHide(...vectors: readonly Point[]): void {
    const { activityIcon, cover, prompt, status, animation } = this.board.layers;
    for (const vector of vectors) {
      activityIcon.hideMarksAt(vector);
      cover.temporaryHideCoverAt(vector);
      prompt.temporaryHidePromptAt(vector);
      status.temporaryHideStatusAt(vector);
      animation.hideProduceAnimationAtVector(vector);
      animation.hideEffectsAt(vector);
    }
  }

  async refreshAll(): Promise<void> {
    const { boardGrids } = this.board.gameBoard;
    // Waits for the item views of the whole board, so the covers and marks are redrawn over items
    // that are up to date.
    await Promise.all(boardGrids.map(({ vector }) => this.board.layers.item.refreshItemAt(vector)));
    this.refreshGridDisplay(boardGrids.map(({ vector }) => vector));
    // A frozen item is not entered in the collection book here. An empty cell passes this test and
    // hands over undefined.
    for (const { item } of boardGrids) if (!item?.isFrozen) addToCollectionBook(item?.itemId);
    this.board.orders.onBoardItemChange();
  }

  /** Makes the existing views show the cells of the current board data. */
  bindToCurrentBoard(): void {
    const { boardData, gameBoard, layers } = this.board;
    for (const grid of gameBoard.boardGrids) {
      const { vector } = grid;
      const tile = layers.background.gridAt(vector);
      if (tile) tile.gridColors = boardData.getBoardGridColors();
      const cover = layers.cover.coverAt(vector);
      cover?.updateTexture();
      const { status, item, prompt } = layers;
      // A layer may have no view at this position, so missing ones are skipped. The views
      // themselves are kept and get the new grid.
      for (const view of [tile, cover, status.statusAt(vector), item.itemAt(vector), prompt.promptAt(vector)]) {
        if (view) view.boardGrid = grid;
      }
    }
  }

  changeBackground(type: CustomBGType): void {
    const { background, status } = this.board.layers;
    background.setGridType(type);
    background.setBoardBGColor(type);
    status.setGridType(type);
    // The dragged cell is included here, because its background tile stays in place while the item
    // moves.
    for (const { vector } of this.board.gameBoard.boardGrids) background.refreshGridAt(vector);
  }

  private withoutDragged(vectors: readonly Point[]): readonly Point[] {
    const { gameBoard, layers } = this.board;
    // Also drops positions that have no grid, so callers may pass positions outside the board.
    return vectors.filter((vector) => {
      const grid = gameBoard.gridAt(vector);
      return grid && !layers.animation.isBoardGridItemDragging(grid);
    });
  }

  /**
   * The order of setting and binding differs: the tile is bound to its node before it gets its
   * grid, the other four views afterwards.
   */
  private createCell(grid: GameBoardGrid): void {
    const { board } = this;
    const { boardType } = board.boardData;
    const { background, status, item, cover, prompt } = board.layers;
    const tile = new GridView(background, board.boardData.getBoardGridColors());
    tile.curCustomType = board.backgroundType;
    tile.bindNode(board.createNode('game_board_grid'));
    tile.boardGrid = grid;
    background.addGridView(tile);
    const statusView = new StatusView(status);
    Object.assign(statusView, { boardGrid: grid, curCustomType: board.backgroundType });
    statusView.bindNode(board.createNode('game_board_status'));
    status.addStatus(statusView);
    const itemView = new ItemView(item);
    itemView.boardGrid = grid;
    itemView.bindNode(board.createNode('game_board_item'));
    item.addItemView(itemView);
    const coverView = new CoverView(cover);
    Object.assign(coverView, { boardGrid: grid, boardType });
    coverView.bindNode(board.createNode('game_board_cover'));
    cover.addCover(coverView);
    const promptView = new PromptView(prompt);
    Object.assign(promptView, { boardGrid: grid, boardType });
    promptView.bindNode(board.createNode('game_board_prompt'));
    prompt.addPrompt(promptView);
  }
}
