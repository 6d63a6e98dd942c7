/*
 * Holds one `CellMarks` per kind of mark and finds a cell's view by the mark's name and the cell's
 * index. `refresh()` must run first, since it fills the map and creates the views; until then, and
 * while an event is closed, lookups find nothing and the methods for single cells do nothing. The
 * methods for balloons, butterflies and fireflies are shortcuts to the same lookup.
 */
import { MARK_NAMES, type MarkName } from '#board/marks/ItemPayload';
import { markDefinition } from '#board/marks/markDefinitions';
import type { Point } from '#engine/math';
import { GameBoardGridLayer } from '../layers/GameBoardGridLayer';
import { CellMarks } from './CellMarks';
import type { MarkView } from './MarkView';

/** The marks of live events on the items. Empty if no such event is open. */
export class GameBoardActivityIconLayer extends GameBoardGridLayer {
  private readonly marks = new Map<MarkName, CellMarks>();

  /**
   * Handles the kinds one after another, so a prefab that is still loading delays the kinds after
   * it. An entry stays in the map when its event closes; only its views are removed.
   */
  async refresh(): Promise<void> {
    for (const name of MARK_NAMES) {
      const row = markDefinition(name);
      if (row && !this.marks.has(name)) this.marks.set(name, new CellMarks(this, row));
      await this.marks.get(name)?.refresh();
    }
  }

  /**
   * Updates existing views only. It neither creates views nor checks whether the event is open,
   * which `refresh()` does.
   */
  refreshMarksAt(vector: Point): void {
    for (const name of this.marks.keys()) this.markAt(name, vector)?.refresh();
  }

  /** Hides the marks until the next refresh of the cell. */
  hideMarksAt(vector: Point): void {
    for (const name of this.marks.keys()) this.markAt(name, vector)?.reset();
  }

  /**
   * Returns null outside the board, for a kind without an entry, and while the event has no views.
   */
  markAt(name: MarkName, vector: Point): MarkView | null {
    const index = this.indexOf(vector);
    return index === undefined ? null : (this.markAtIndex(name, index) ?? null);
  }

  // Functions for the marks of balloons, butterflies and fireflies

  removeInvalidBalloon(): void {
    for (const view of this.marks.get('balloon')?.all ?? []) {
      // Only views that are animating are affected. An empty cell has no item, so it counts as
      // having no balloon. The animations run side by side and are not awaited.
      if (view.inAnimating?.() && !view.boardGrid?.item?.payload.hasBalloon) void view.playDisappearAnimation?.();
    }
  }

  /**
   * `appears` is passed on to the mark, so that a new butterfly can be animated.
   */
  refreshButterFlyAt(vector: Point, appears = false): void {
    this.butterFlyAt(vector)?.refresh(appears);
  }

  butterFlyAt(vector: Point): MarkView | null {
    return this.markAt('butterFly', vector);
  }

  butterFlyAtIndex(index: number): MarkView | undefined {
    return this.markAtIndex('butterFly', index);
  }

  temporaryHideButterFlyAt(vector: Point): void {
    this.butterFlyAt(vector)?.reset();
  }

  refreshBalloonAt(vector: Point, appears = false): void {
    this.balloonAt(vector)?.refresh(appears);
  }

  balloonAt(vector: Point): MarkView | null {
    return this.markAt('balloon', vector);
  }

  balloonAtIndex(index: number): MarkView | undefined {
    return this.markAtIndex('balloon', index);
  }

  temporaryHideBalloonAt(vector: Point): void {
    this.balloonAt(vector)?.reset();
  }

  refreshFireflyProgressAt(vector: Point): void {
    this.fireflyProgressAt(vector)?.refresh();
  }

  fireflyProgressAt(vector: Point): MarkView | null {
    return this.markAt('firefly', vector);
  }

  fireflyProgressAtIndex(index: number): MarkView | undefined {
    return this.markAtIndex('firefly', index);
  }

  temporaryHideFireflyProgressAt(vector: Point): void {
    this.fireflyProgressAt(vector)?.reset();
  }

  /**
   * The index is valid only in the list of one kind. The inherited `grids` holds the nodes of all
   * kinds together, so it can't be used here. On a board 7 cells wide, the cell at x 2, y 1 has
   * index 2 + 1 * 7 = 9.
   */
  private markAtIndex(name: MarkName, index: number): MarkView | undefined {
    return this.marks.get(name)?.all[index];
  }
}
