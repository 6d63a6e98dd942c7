/*
 * Finds what a touch on the board hits, and keeps the display in step with the selected cell.
 * `onTouch()` tries bubbles first, then machines, then cells; for a cell, the touch rules predict
 * a result, and `act()` selects the cell or hands it to the productions. The selected cell is
 * stored in the touch rules, so `select()` and `resetGrid()` change it there and then update the
 * prompts and the page.
 */
import type { Point } from '#engine/math';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { TouchResult } from '../items/ItemDefine';
import type { GameBoardView } from './GameBoardView';

/** Handles taps on the board. At most one cell is selected. */
export class BoardSelection {
  constructor(private readonly board: GameBoardView) {}

  get grid(): GameBoardGrid | undefined {
    return this.board.rules.touch.currentSelectedBoardGrid;
  }

  onTouch(point: Point): void {
    const { board } = this;
    // Comes before every return, so touches on bubbles and machines restart the timer too.
    board.prompts.restartTimer();
    const { bubble } = board.layers.bubble.hitTest(point) ?? {};
    if (bubble) {
      Logger.debug(`Touch on bubble: ${JSON.stringify(bubble.item.itemId)}`);
      playSound(AudioPath.CHOOSE);
      this.reset();
      if (bubble.isItemValid) board.boardPage?.onSelectDataProvider(bubble);
      return;
    }
    if (board.layers.machine?.onTouch(point)) return;
    const grid = board.gameBoard.touchTest(point);
    this.act(board.rules.touch.predictTouchResult(grid), grid);
  }

  select(grid: GameBoardGrid | undefined, isFree = false): void {
    const { board } = this;
    // The board may have been reset during the animation of a merge. Then this cell no longer exists.
    if (!grid || board.gameBoard.gridAt(grid.vector) !== grid) return;
    // Comes before the drag check, so touching a dragged cell still clears the old selection.
    this.reset();
    if (board.layers.animation.isBoardGridItemDragging(grid)) return;
    board.rules.touch.selectBoardGrid(grid);
    board.layers.prompt.refreshPromptAt(grid.vector);
    if (grid.isItemValid && grid.item) {
      board.boardPage?.onSelectDataProvider({ isBubble: false, item: grid.item, isFree, boardGrid: grid });
    }
    // A double click counts only while the selected item can be submitted to an order.
    if (board.orders.canSubmitToTask(grid)) board.layers.touch.considerDoubleClick();
    else board.layers.touch.ignoreDoubleClick();
  }

  reset(): void {
    this.board.layers.machine?.clearSelectMachine();
    this.resetGrid();
  }

  resetGrid(): void {
    // Reads the cell first, because the getter asks the rules, which forget the cell in the next
    // step.
    const { grid, board } = this;
    board.rules.touch.resetSelectBoardGrid();
    if (!grid) return;
    board.layers.prompt.refreshPromptAt(grid.vector);
    if (grid.isItemValid) board.boardPage?.onUnselectDataProvider(grid);
  }

  private act(result: TouchResult, grid: GameBoardGrid | undefined): void {
    if (!grid) return;
    if (grid.item?.isInvisible) this.board.layers.cover.coverAt(grid.vector)?.playLockedAnimation();
    const { productions } = this.board;
    if (result === TouchResult.Select) {
      playSound(AudioPath.CHOOSE);
      this.select(grid);
    }
    if (result === TouchResult.Born) productions.produce(grid);
    if (result === TouchResult.OpenChoose) productions.openBoxChooseView(grid);
    if (result === TouchResult.CardBox) void productions.openCardBox(grid);
    if (result === TouchResult.ConfirmUse) productions.confirmUse(grid);
    if (result === TouchResult.Consume) productions.consumeItem(grid);
    // The action above may have used up the item, so the cell is checked again before its picture
    // is scaled.
    if (grid.isItemValid) this.board.layers.item.itemAt(grid.vector)?.scale();
  }
}
