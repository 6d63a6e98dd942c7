import type { GameBoardView } from '#board/screen/GameBoardView';

/** What the orders ask of the board beneath them; the promises wait for flights. */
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
