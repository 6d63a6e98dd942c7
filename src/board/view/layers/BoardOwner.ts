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
   * Returns the board's own animation that moves `node` to `target`, or undefined for the default animation. The caller
   * starts the animation.
   */
  getItemFlayAnimation(node: Node, target: Point): Tween<Node> | undefined;
}
