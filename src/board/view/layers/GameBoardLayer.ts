import type { GameBoardContext } from '#board/grid/GameBoardContext';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { ChildView } from '#framework/views/ChildView';
import type { BoardOwner } from './BoardOwner';

/** Base class of a board's layers. All layers use board coordinates, which start at the lower left corner. */
export abstract class GameBoardLayer extends ChildView {
  constructor(
    readonly boardView: BoardOwner,
    readonly gameBoardContext: GameBoardContext,
  ) {
    super(boardView);
  }

  /** Index of a cell in the lists of views; undefined outside the board. */
  protected indexOf({ x, y }: Point): number | undefined {
    const { width, height } = this.gameBoardContext.boardSize;
    return x >= 0 && y >= 0 && x < width && y < height ? x + y * width : undefined;
  }

  /** Adds an empty node to `parent`, by default to the layer itself. */
  protected container(name: string, parent = this.boundNode): Node {
    const node = new Node(name);
    parent.addChild(node);
    return node;
  }
}
