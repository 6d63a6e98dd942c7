import type { GameBoardContext } from '#board/grid/GameBoardContext';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { ChildView } from '#framework/views/ChildView';
import type { BoardOwner } from './BoardOwner';

/** One of the sheets that lie over each other and make the board; all share its space, whose origin is bottom left. */
export abstract class GameBoardLayer extends ChildView {
  constructor(
    readonly boardView: BoardOwner,
    readonly gameBoardContext: GameBoardContext,
  ) {
    super(boardView);
  }

  /** Where the views of a cell stand; nothing outside the board. */
  protected centerOf(vector: Point): Point | undefined {
    return this.gameBoardContext.gameBoard.gridAt(vector)?.rect.center;
  }

  /** The cell's place in the lists of views; nothing outside the board. */
  protected indexOf({ x, y }: Point): number | undefined {
    const { width, height } = this.gameBoardContext.boardSize;
    return x >= 0 && y >= 0 && x < width && y < height ? x + y * width : undefined;
  }

  /** An empty node that shares the layer's space. */
  protected container(name: string, parent = this.boundNode): Node {
    const node = new Node(name);
    parent.addChild(node);
    return node;
  }
}
