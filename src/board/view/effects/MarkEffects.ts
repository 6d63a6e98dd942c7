import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { Point } from '#engine/math';

/** Animations of a live event above the cells, in addition to the mark in each cell. The event implements them. */
export interface MarkEffects {
  load(): Promise<void>;
  /** Called when the item in this cell may have changed. */
  refreshAt(vector: Point): void;
  /** Hides the effects of this cell until the next `refreshAt()`. */
  hideAt(vector: Point): void;
  /** Called when the item in this cell gets a mark. */
  appearAt?(vector: Point): void;
  remove?(): void;
}

export interface BalloonEffects extends MarkEffects {
  appearAt(vector: Point): Promise<void>;
  disappearAt(vector: Point): Promise<void>;
  /** Called when the naughty balloon has moved to another item. `vector` is the cell of this item. */
  restartAt(vector: Point): void;
  remove(): void;
  runAwayTo(vector: Point): Promise<void>;
  stopFlight(): void;
}

export interface FireflyEffects extends MarkEffects {
  /** The light above a producer that gives many fireflies. */
  readonly producerLight: CellLight;
  readonly bottleLight: CellLight;
  flyFromTo(from: GameBoardGrid, to: GameBoardGrid): Promise<void>;
  fadeAt(vector: Point): Promise<void>;
}

/** A light that is above one cell at a time. */
export interface CellLight {
  appearAt(vector: Point): void;
  refreshAt(vector: Point): void;
  hideAt(vector: Point): void;
  remove(): void;
}
