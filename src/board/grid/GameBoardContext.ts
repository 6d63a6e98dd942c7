import type { Size } from '#engine/math';
import type { GameBoard } from './GameBoard';

/** What a board's view hands to its layers and to the rules. */
export interface GameBoardContext {
  /** In cells. */
  readonly boardSize: Size;
  /** Of one cell. */
  readonly boardGridSize: Size;
  readonly gameBoard: GameBoard;
}
