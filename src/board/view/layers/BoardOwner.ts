import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import type { Tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import type { GameBoardItemLayer } from './GameBoardItemLayer';

/** What the layers ask of the board view that owns them. */
export interface BoardOwner extends BaseView {
  readonly boardData: BaseBoardData;
  readonly itemLayer: GameBoardItemLayer;
  refreshGridItems(...vectors: Point[]): void;
  refreshGridDisplay(...vectors: Point[]): void;
  /** A flight of the board's own for things that come to it or leave it; unstarted. */
  getItemFlayAnimation(node: Node, target: Point): Tween<Node> | undefined;
}
