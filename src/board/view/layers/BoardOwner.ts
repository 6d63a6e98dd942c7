import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import type { Tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import type { GameBoardItemLayer } from './GameBoardItemLayer';

/** The members of the board's view that its layers use. */
export interface BoardOwner extends BaseView {
  readonly boardData: BaseBoardData;
  readonly itemLayer: GameBoardItemLayer;
  refreshGridItems(...vectors: Point[]): void;
  refreshGridDisplay(...vectors: Point[]): void;
  /**
   * Returns the board's own animation for an item that moves, not started yet. undefined if the default animation is
   * used.
   */
  getItemFlayAnimation(node: Node, target: Point): Tween<Node> | undefined;
}
