import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/TimerManager';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { DragResult } from '../items/ItemDefine';
import { getAllTaskItemIds } from '../items/itemLines';
import { BoardFuncHelper } from '../registry/BoardFuncHelper';
import { mergeItems } from '../rules/moves/mergeItems';
import type { GameBoardView } from './GameBoardView';

/** Seconds until a further merge shows its number. */
const NUMBER_DELAY_SECONDS = 0.3;

/**
 * After a player's merge, the new item would go to the next neighbour of its kind by itself, until the next touch. It is
 * built and tested, but this game never switches it on.
 */
export class MergeChain {
  /** So many times the player has touched the board. */
  touchCount = 0;

  constructor(private readonly board: GameBoardView) {}

  stop(): void {
    this.touchCount++;
  }

  /** `touchCount` is their number when the player's own merge began. */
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

  /** What an order wants is not merged away. */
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
