import type { GameBoardView } from '#board/screen/GameBoardView';

/** The part of the game board that the orders use. */
export type OrderBoard = Pick<
  GameBoardView,
  | 'boardData'
  | 'toWorld'
  | 'selectBoardGrid'
  | 'unselect'
  | 'getLegalItemsByInfo'
  | 'showTaken'
  | 'takeLineItemsFromBoard'
  | 'indexForGrid'
>;
