import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { GameBoardGridLayer } from '../layers/GameBoardGridLayer';
import { CellMarks, type MarkKind } from './CellMarks';
import type { MarkView } from './MarkView';

const PREFABS = 'gameassets/-views/board-2/game_board/prefabs';

const BUTTERFLY: MarkKind = {
  view: 'ButterFlyView',
  template: `${PREFABS}/game_board_bf`,
  node: 'butterFly',
  isOpen: () => Entry.getController('ButterFlyController')?.isPlayable ?? false,
};
const BALLOON: MarkKind = {
  view: 'BalloonView',
  template: `${PREFABS}/game_board_balloon`,
  node: 'balloon',
  isOpen: () => Entry.getController('BalloonController')?.isPlayable ?? false,
};
const FIREFLY_PROGRESS: MarkKind = {
  view: 'FireflyProgressView',
  template: `${PREFABS}/game_board_firefly_progress`,
  node: 'firefly_progress',
  isOpen: () => Entry.getController('FireflyController')?.isPlayable ?? false,
};

/** The marks that live events put on items; without an event the layer is empty. */
export class GameBoardActivityIconLayer extends GameBoardGridLayer {
  private readonly butterflies = new CellMarks(this, BUTTERFLY);
  private readonly balloons = new CellMarks(this, BALLOON);
  private readonly fireflies = new CellMarks(this, FIREFLY_PROGRESS);

  async refresh(): Promise<void> {
    for (const marks of [this.butterflies, this.balloons, this.fireflies]) await marks.refresh();
  }

  removeInvalidBalloon(): void {
    for (const view of this.balloons.all) {
      if (view.inAnimating?.() && !view.boardGrid?.item?.payload.hasBalloon) void view.playDisappearAnimation?.();
    }
  }

  refreshButterFlyAt(vector: Point, appears = false): void {
    this.butterFlyAt(vector)?.refresh(appears);
  }

  butterFlyAt(vector: Point): MarkView | null {
    const index = this.indexOf(vector);
    return index === undefined ? null : (this.butterFlyAtIndex(index) ?? null);
  }

  butterFlyAtIndex(index: number): MarkView | undefined {
    return this.butterflies.all[index];
  }

  /** Until the cell's next refresh. */
  temporaryHideButterFlyAt(vector: Point): void {
    this.butterFlyAt(vector)?.reset();
  }

  refreshBalloonAt(vector: Point, appears = false): void {
    this.balloonAt(vector)?.refresh(appears);
  }

  balloonAt(vector: Point): MarkView | null {
    const index = this.indexOf(vector);
    return index === undefined ? null : (this.balloonAtIndex(index) ?? null);
  }

  balloonAtIndex(index: number): MarkView | undefined {
    return this.balloons.all[index];
  }

  /** Until the cell's next refresh. */
  temporaryHideBalloonAt(vector: Point): void {
    this.balloonAt(vector)?.reset();
  }

  refreshFireflyProgressAt(vector: Point): void {
    this.fireflyProgressAt(vector)?.refresh();
  }

  fireflyProgressAt(vector: Point): MarkView | null {
    const index = this.indexOf(vector);
    return index === undefined ? null : (this.fireflyProgressAtIndex(index) ?? null);
  }

  fireflyProgressAtIndex(index: number): MarkView | undefined {
    return this.fireflies.all[index];
  }

  /** Until the cell's next refresh. */
  temporaryHideFireflyProgressAt(vector: Point): void {
    this.fireflyProgressAt(vector)?.reset();
  }
}
