import type { Size } from '#engine/math';
import type { GameBoard } from './GameBoard';

/** A board and its sizes, for the rules and for the layers of the view. */
export interface GameBoardContext {
  /** Number of columns and rows. */
  readonly boardSize: Size;
  /** Size of one cell. */
  readonly boardGridSize: Size;
  readonly gameBoard: GameBoard;
}
