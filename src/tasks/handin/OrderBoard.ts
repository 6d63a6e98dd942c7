import type { GameBoardView } from '#board/screen/GameBoardView';

/** What the orders ask of the board beneath them. Things that are taken leave it at once; the promises wait for flights. */
export type OrderBoard = Pick<
  GameBoardView,
  | 'selectBoardGrid'
  | 'getLegalItemsByInfo'
  | 'flyGridToPos'
  | 'flyWareItemToPos'
  | 'takeLineItemsFromBoard'
  | 'indexForGrid'
>;
