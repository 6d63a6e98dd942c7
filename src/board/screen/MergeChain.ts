import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/time/TimerManager';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { DragResult } from '../items/ItemDefine';
import { getAllTaskItemIds } from '../items/itemLines';
import { BoardFuncHelper } from '../registry/BoardFuncHelper';
import { mergeItems } from '../rules/moves/mergeItems';
import type { GameBoardView } from './GameBoardView';

/** Seconds from an automatic merge until its count appears, such as "x2". */
const NUMBER_DELAY_SECONDS = 0.3;

/**
 * Merges a new item automatically with equal neighbours, until the next touch. This is implemented and tested, but
 * `isAutoMergeEnable` is always false in this game.
 */
export class MergeChain {
  /** A tap or a drag on the board increases this number, which ends the automatic merges. */
  touchCount = 0;

  constructor(private readonly board: GameBoardView) {}

  stop(): void {
    this.touchCount++;
  }

  /**
   * Merges the item of this cell automatically with its neighbours. Ends when `this.touchCount` is no longer
   * `touchCount`, because the player has touched the board.
   */
  async continueFrom(merged: GameBoardGrid, touchCount: number): Promise<void> {
    if (!BoardFuncHelper.isAutoMergeEnable) return;
    let from = merged;
    for (let step = 1; touchCount === this.touchCount && this.board.isValid(); step++) {
      const to = this.partnerOf(from, step);
      if (!to) return;
      await this.merge(from, to, step);
      from = to;
    }
  }

  /**
   * Returns the neighbour cell whose item merges with this one. undefined if there is none, or if an order needs the
   * item.
   */
  private partnerOf(grid: GameBoardGrid, step: number): GameBoardGrid | undefined {
    if (getAllTaskItemIds().includes(grid.item?.itemId ?? '')) return undefined;
    const { autoMerge, drag } = this.board.rules;
    const { progress } = autoMerge.autoMergeFrom(grid, step - 1);
    const partner = progress && this.board.gameBoard.gridAt(progress.gridVector);
    return drag.predictDragResult(grid, partner) === DragResult.Merge ? partner : undefined;
  }

  private async merge(from: GameBoardGrid, to: GameBoardGrid, autoMergeStep: number): Promise<void> {
    const { layers, merges } = this.board;
    const view = layers.item.itemAt(from.vector);
    if (view) layers.animation.onDragItemStart(view, from.center);
    const result = mergeItems(this.board, from, to, { autoMergeStep });
    Entry.getManager(TimerManager)?.delayCall(NUMBER_DELAY_SECONDS, () => {
      if (this.board.isValid()) layers.animation.showAutoMergeAnimationAtVector(to.vector, autoMergeStep);
    });
    await merges.show(result, true);
  }
}
