import { startGuide } from '#common/guides';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { mergeShown } from '../boardMoments';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { GridChangeSource } from '../items/ItemDefine';
import type { MergeResult } from '../rules/MergeResult';
import { uncoverNeighbours } from '../rules/uncoverNeighbours';
import type { GameBoardView } from './GameBoardView';

/** A merge has an additional animation if the new item has at least this level. */
const MIN_CELEBRATED_LEVEL = 4;

/** Animates merges. The rules have already changed the board. */
export class BoardMerges {
  constructor(private readonly board: GameBoardView) {}

  async show(result: MergeResult, fast = false): Promise<void> {
    const { dragGrid, targetGrid: grid, bubble } = result;
    if (!dragGrid || !grid) return;
    const { board } = this;
    const { animation, item: items, prompt } = board.layers;
    const { item } = grid;
    const view = items.itemAt(grid.vector);
    // This view was hidden at the start of the drag.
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
    this.showUncovered(result.uncoveredGrids);
    board.orders.refreshTasks();
    board.orders.refreshTaskStatusFlagAt([grid.vector]);
    // These tutorials start only if no order is ready, so `refreshTasks()` must run first.
    if (!startGuide('checkEnergyUseGuide')) startGuide('checkProduceItemDetailGuide');
    // The player may have moved the new item or selected another one meanwhile.
    if (grid.item === item && !board.selection.grid) board.selection.select(grid);
    await view?.playMergeShowAnimation();
    if (!board.isValid()) return;
    board.marks.showNewMarks(result, item);
    mergeShown.emit(result, board.toWorld(grid.center), board.boardData.boardType);
    board.orders.onBoardItemChange();
    board.onGridChange(GridChangeSource.MERGE);
    board.onMergeResult(result);
  }

  /** Opens the boxes next to an unlocked item. Their items become visible, but can't move yet. */
  uncoverNeighbours(grid: GameBoardGrid): void {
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
