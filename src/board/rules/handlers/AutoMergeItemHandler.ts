/*
 * Looks for an equal item in the four cells beside a cell and, if there is one, describes the
 * merge of the two without carrying it out. The prediction rejects unsuitable items first, and
 * `autoMergeFrom` relies on it before it builds the progress record. Both then use the same
 * neighbour search. The record names the two cells and the resulting item, so a caller can perform
 * the merge from it.
 */
import type { Point } from '#engine/math';
import type { GameBoardGrid } from '../../grid/GameBoardGrid';
import { AutoMergeDetectResult, ItemType } from '../../items/ItemDefine';
import { type AutoMergeProgress, AutoMergeResult } from '../AutoMergeResult';
import { BoardItemHandler } from './BoardItemHandler';

/** Right, below, left, above: the order in which neighbours are checked. */
const DIRECTIONS: readonly Point[] = [
  { x: 1, y: 0 },
  { x: 0, y: -1 },
  { x: -1, y: 0 },
  { x: 0, y: 1 },
];
const MERGEABLE_TYPES: ReadonlySet<number> = new Set([ItemType.Merge, ItemType.Resource]);

const addPoints = (from: Point, by: Point): Point => ({ x: from.x + by.x, y: from.y + by.y });

/** Finds items that would merge with an equal neighbour automatically. */
export class AutoMergeItemHandler extends BoardItemHandler {
  predictAutoMergeResult(grid: GameBoardGrid | undefined): AutoMergeDetectResult {
    const item = grid?.isItemValid ? grid.item : undefined;
    if (!grid || !item?.itemConfig || item.isInvisible || !MERGEABLE_TYPES.has(item.itemConfig.isCreator)) {
      return AutoMergeDetectResult.Failure;
    }
    const hasPartner = this.partnerOf(grid.vector, item.itemConfig.id) !== undefined;
    return hasPartner ? AutoMergeDetectResult.Success : AutoMergeDetectResult.Failure;
  }

  /**
   * `step` is the number of merges before this one. The first call with the default 0 therefore
   * gives a progress with step 1.
   */
  autoMergeFrom(grid: GameBoardGrid, step = 0): AutoMergeResult {
    if (this.predictAutoMergeResult(grid) === AutoMergeDetectResult.Failure) return AutoMergeResult.failure;
    const progress = this.probeMergeProgress(grid.vector, grid.item?.itemId ?? '', step + 1);
    return progress ? AutoMergeResult.success.setProgress(progress) : AutoMergeResult.failure;
  }

  /**
   * The coordinates are copied, so later changes to the progress don't reach the vectors of the
   * cells. Without a `mergeTarget` there is nothing to merge into, and the result is undefined.
   */
  private probeMergeProgress(vector: Point, itemId: string, step: number): AutoMergeProgress | undefined {
    const partner = this.gameBoard.gridAt(vector)?.isItemValid ? this.partnerOf(vector, itemId) : undefined;
    const mergeItemId = partner?.item?.itemConfig?.mergeTarget;
    if (!partner || mergeItemId === undefined) return undefined;
    return { step, fromGridVector: { ...vector }, gridVector: { ...partner.vector }, mergeItemId };
  }

  /**
   * From cell (2, 3) this looks at (3, 3), (2, 2), (1, 3) and (2, 4), and the first match wins.
   * Coordinates without a cell are skipped.
   */
  private partnerOf(vector: Point, itemId: string): GameBoardGrid | undefined {
    return DIRECTIONS.map((direction) => this.gameBoard.gridAt(addPoints(vector, direction))).find((grid) => {
      const item = grid?.isItemValid ? grid.item : undefined;
      return item && !item.isInvisible && !item.isTopOfTheLine && item.itemId === itemId;
    });
  }
}
