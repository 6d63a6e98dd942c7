import type { GameBoard } from '../../grid/GameBoard';
import type { GameBoardContext } from '../../grid/GameBoardContext';

/** Rules of one gesture over the cells of one board. They change the data and tell what happened; the view shows it. */
export abstract class BoardItemHandler {
  constructor(readonly gameBoardContext: GameBoardContext) {}

  protected get gameBoard(): GameBoard {
    return this.gameBoardContext.gameBoard;
  }
}
