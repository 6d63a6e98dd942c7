import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { Point } from '#engine/math';

/** What a live event lets move over the cells, besides its marks in them. It brings the class, the animation layer owns it. */
export interface MarkEffects {
  load(): Promise<void>;
  /** Something else may lie in the cell now. */
  refreshAt(vector: Point): void;
  /** What lies there is lifted; the next refresh brings the rest back. */
  hideAt(vector: Point): void;
  /** A mark has settled there. */
  appearAt?(vector: Point): void;
  /** The event is closed. */
  remove?(): void;
}

export interface BalloonEffects extends MarkEffects {
  appearAt(vector: Point): Promise<void>;
  disappearAt(vector: Point): Promise<void>;
  /** Its time begins anew. */
  restartAt(vector: Point): void;
  remove(): void;
  runAwayTo(vector: Point): Promise<void>;
  stopFlight(): void;
}

export interface FireflyEffects extends MarkEffects {
  /** Over the producer that gives many. */
  readonly producerLight: CellLight;
  readonly bottleLight: CellLight;
  flyFromTo(from: GameBoardGrid, to: GameBoardGrid): Promise<void>;
  fadeAt(vector: Point): Promise<void>;
}

/** It stands over one cell at a time. */
export interface CellLight {
  appearAt(vector: Point): void;
  refreshAt(vector: Point): void;
  hideAt(vector: Point): void;
  remove(): void;
}
