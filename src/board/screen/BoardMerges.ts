import { startGuide } from '#common/guides';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/Logger';
import { playSound } from '#framework/playSound';
import { mergeShown } from '../boardMoments';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { GridChangeSource } from '../items/ItemDefine';
import type { MergeResult } from '../rules/MergeResult';
import { uncoverNeighbours } from '../rules/uncoverNeighbours';
import type { GameBoardView } from './GameBoardView';

/** From this level on a merge is celebrated. */
const MIN_CELEBRATED_LEVEL = 4;

/** Shows step by step what came of a merge; the rules have done it already. */
export class BoardMerges {
  constructor(private readonly board: GameBoardView) {}

  async show(result: MergeResult, fast = false): Promise<void> {
    const { dragGrid, targetGrid: grid, bubble } = result;
    if (!dragGrid || !grid) return;
    const { board } = this;
    const { animation, item: items, prompt } = board.layers;
    const { item } = grid;
    const view = items.itemAt(grid.vector);
    // The dragged view belongs to an empty cell now.
    items.itemAt(dragGrid.vector)?.show();
    board.refreshGridItems(dragGrid.vector);
    prompt.refreshPromptAt(dragGrid.vector);
    board.cells.temporaryHide(grid.vector);
    const landing = animation
      .animateDragItemViewToGrid(grid, fast)
      .catch((reason: unknown) => Logger.debug('No drag view.', reason));
    if (result.second) board.puts.show(result.second, grid, { after: landing, blast: true });
    for (const gift of result.gifts) board.puts.show(gift, grid, { after: landing });

    await landing;
    if (!board.isValid()) return;
    if (bubble) board.bubbles.show(bubble);
    playSound(result.audio);
    await view?.playMergeHideAnimation();
    if (!board.isValid()) return;
    board.refreshGridItems(grid.vector);
    if ((item?.itemConfig?.lv ?? 0) >= MIN_CELEBRATED_LEVEL) animation.playMergeSuccessAnimationAtVector(grid.vector);
    this.showUncovered(result.uncovered);
    board.orders.refreshTasks();
    board.orders.refreshTaskStatusFlagAt([grid.vector]);
    // Now it is known whether an order became ready, which has the first word.
    if (!startGuide('checkEnergyUseGuide')) startGuide('checkProduceItemDetailGuide');
    // A quick player may have taken it further already, or touched something else.
    if (grid.item === item && !board.selection.grid) board.selection.select(grid);
    await view?.playMergeShowAnimation();
    if (!board.isValid()) return;
    board.marks.showNewMarks(result, item);
    mergeShown.emit(result, board.toWorld(grid.center), board.boardData.boardType);
    board.orders.onBoardItemChange();
    board.onGridChange(GridChangeSource.MERGE);
    board.onMergeResult(result);
  }

  /** What lay hidden beside a freed item shows itself. */
  sealNeighbours(grid: GameBoardGrid): void {
    this.showUncovered(uncoverNeighbours(this.board.gameBoard, grid));
  }

  private showUncovered(grids: readonly GameBoardGrid[]): void {
    const { board } = this;
    for (const { vector } of grids) board.layers.animation.showBoardWoodBreakAnimationAtVector(vector);
    if (grids.length) playSound(AudioPath.SFX_BLOCKERTREATBOX);
    const vectors = grids.map(({ vector }) => vector);
    board.refreshGridItems(...vectors);
    board.refreshGridDisplay(...vectors);
  }
}
