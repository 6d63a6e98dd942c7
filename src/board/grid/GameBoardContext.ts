import type { Size } from '#engine/math';
import type { GameBoard } from './GameBoard';

/** A board, its number of columns and rows, and the size of its cells. */
export interface GameBoardContext {
  /** Number of columns and rows. */
  readonly boardSize: Size;
  /** Size of one cell. */
  readonly boardGridSize: Size;
  readonly gameBoard: GameBoard;
}
