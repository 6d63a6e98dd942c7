import type { GameBoard } from '../../grid/GameBoard';
import type { GameBoardContext } from '../../grid/GameBoardContext';

/** Base class for the rules of one kind of action, such as taps or drags. */
export abstract class BoardItemHandler {
  constructor(readonly gameBoardContext: GameBoardContext) {}

  protected get gameBoard(): GameBoard {
    return this.gameBoardContext.gameBoard;
  }
}
