/*
 * Builds the layers of a board's view and connects each one to a named node of that view. The
 * constructor does all the work: it creates a layer with the shared board and context, binds its
 * node, and then sets sizes, the touch delegate and extra nodes where needed. A missing node
 * throws, so a board with an incomplete node tree fails at once instead of when a layer is first
 * used.
 */
import type { Node } from '#engine/Node';
import { createInstance, type NewClass } from '#framework/classes/registry';
import { BaseMachineBoardData } from '../data/BaseMachineBoardData';
import type { GameBoardContext } from '../grid/GameBoardContext';
import { GameBoardBubbleLayer } from '../view/bubbles/GameBoardBubbleLayer';
import { GameBoardAnimationLayer } from '../view/effects/GameBoardAnimationLayer';
import { GameBoardBackgroundLayer } from '../view/layers/GameBoardBackgroundLayer';
import { GameBoardCoverLayer } from '../view/layers/GameBoardCoverLayer';
import { GameBoardItemLayer } from '../view/layers/GameBoardItemLayer';
import type { GameBoardLayer } from '../view/layers/GameBoardLayer';
import { GameBoardPromptLayer } from '../view/layers/GameBoardPromptLayer';
import { GameBoardStatusLayer } from '../view/layers/GameBoardStatusLayer';
import { GameBoardActivityIconLayer } from '../view/marks/GameBoardActivityIconLayer';
import { GameBoardTouchLayer } from './GameBoardTouchLayer';
import type { GameBoardView } from './GameBoardView';
import type { MachineLayer } from './MachineLayer';

/** The layers of a board's view, from the background to the bubbles in front. */
export class BoardLayers {
  readonly background: GameBoardBackgroundLayer;
  readonly status: GameBoardStatusLayer;
  readonly item: GameBoardItemLayer;
  readonly cover: GameBoardCoverLayer;
  readonly prompt: GameBoardPromptLayer;
  readonly activityIcon: GameBoardActivityIconLayer;
  /**
   * Undefined unless the board's data are `BaseMachineBoardData`, so callers must check it.
   */
  readonly machine: MachineLayer | undefined;
  readonly touch: GameBoardTouchLayer;
  readonly animation: GameBoardAnimationLayer;
  readonly bubble: GameBoardBubbleLayer;

  /**
   * Reads the board's data, margin and padding at once, so these must be set before the layers are
   * created.
   */
  constructor(
    private readonly board: GameBoardView,
    private readonly context: GameBoardContext,
  ) {
    this.background = this.make(GameBoardBackgroundLayer, 'bg');
    this.status = this.make(GameBoardStatusLayer, 'status');
    this.item = this.make(GameBoardItemLayer, 'item');
    this.cover = this.make(GameBoardCoverLayer, 'cover');
    this.prompt = this.make(GameBoardPromptLayer, 'prompt');
    const { boardSize, boardGridSize } = context;
    // These layers share one cell geometry, so a change of cell size, margin or padding must reach
    // all four to keep them aligned. The item layer is not resized here.
    for (const layer of [this.background, this.status, this.cover, this.prompt]) {
      layer.resizeCell(boardGridSize, boardSize.width, board.boardGridMargin, board.boardGridPadding);
    }
    this.activityIcon = this.make(GameBoardActivityIconLayer, 'activity_icon');
    if (board.boardData instanceof BaseMachineBoardData) {
      // The class is looked up by its registered name, and `MachineLayer` is imported only as a
      // type. If no instance is returned, the optional call also skips `nodeOf()`, so a missing
      // `machine` node isn't reported then.
      this.machine = createInstance<MachineLayer>('GameBoardMachineLayer', board, context);
      this.machine?.bindNode(this.nodeOf('machine'));
    }
    this.touch = this.make(GameBoardTouchLayer, 'touch');
    this.touch.delegate = board;
    this.animation = this.make(GameBoardAnimationLayer, 'animation');
    // Besides its own node, the animation layer gets two more, and both must exist in the view.
    this.animation.setBackNode(this.nodeOf('animation_bg'));
    this.animation.setSelectedNode(this.nodeOf('selected'));
    this.bubble = this.make(GameBoardBubbleLayer, 'bubble');
  }

  /**
   * Binds the node right after construction, so a layer's constructor can't rely on its node yet.
   */
  private make<T extends GameBoardLayer>(Layer: NewClass<T>, name: string): T {
    const layer = new Layer(this.board, this.context);
    layer.bindNode(this.nodeOf(name));
    return layer;
  }

  private nodeOf(name: string): Node {
    const node = this.board.getNodeWithName(name);
    if (!node) throw new Error(`The board has no layer "${name}".`);
    return node;
  }
}
