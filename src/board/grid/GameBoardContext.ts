import type { Size } from '#engine/math';
import type { GameBoard } from './GameBoard';

/** The part of a board that its layers and rules use. */
export interface GameBoardContext {
  /** Number of columns and rows. */
  readonly boardSize: Size;
  /** Size of one cell. */
  readonly boardGridSize: Size;
  readonly gameBoard: GameBoard;
}
