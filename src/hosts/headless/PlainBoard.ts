/*
 * Builds the seven layers of a board under an existing node and fills five of them with one view
 * per grid. The constructor does all the setup: it derives the cell size from the node's width,
 * prepares the board model, creates the layers and then the cells. The layers share one context
 * object, and thus the same `gameBoard`. When a test has changed the model it calls one of the
 * refresh methods, which pass grid positions on to the layers.
 */
import type { BaseBoardData } from '#board/data/BaseBoardData';
import { BoardSize } from '#board/grid/BoardSizes';
import type { GameBoardContext } from '#board/grid/GameBoardContext';
import { GameBoardBubbleLayer } from '#board/view/bubbles/GameBoardBubbleLayer';
import { CoverView } from '#board/view/cells/CoverView';
import { GridView } from '#board/view/cells/GridView';
import { PromptView } from '#board/view/cells/PromptView';
import { StatusView } from '#board/view/cells/StatusView';
import { GameBoardAnimationLayer } from '#board/view/effects/GameBoardAnimationLayer';
import { ItemView } from '#board/view/items/ItemView';
import type { BoardOwner } from '#board/view/layers/BoardOwner';
import { GameBoardBackgroundLayer } from '#board/view/layers/GameBoardBackgroundLayer';
import { GameBoardCoverLayer } from '#board/view/layers/GameBoardCoverLayer';
import { GameBoardItemLayer } from '#board/view/layers/GameBoardItemLayer';
import type { GameBoardLayer } from '#board/view/layers/GameBoardLayer';
import { GameBoardPromptLayer } from '#board/view/layers/GameBoardPromptLayer';
import { GameBoardStatusLayer } from '#board/view/layers/GameBoardStatusLayer';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import type { NewClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';

const MARGIN = 1;
/**
 * Border on each side of the board, while `MARGIN` is the gap between two cells.
 */
const PADDING = 15;

/** Shows the layers and cells of a board without its rules, to test how items look. */
export class PlainBoard extends ChildView implements BoardOwner {
  readonly backgroundLayer: GameBoardBackgroundLayer;
  readonly statusLayer: GameBoardStatusLayer;
  readonly itemLayer: GameBoardItemLayer;
  readonly coverLayer: GameBoardCoverLayer;
  readonly promptLayer: GameBoardPromptLayer;
  readonly animationLayer: GameBoardAnimationLayer;
  readonly bubbleLayer: GameBoardBubbleLayer;
  private readonly context: GameBoardContext;

  constructor(
    node: Node,
    readonly boardData: BaseBoardData,
  ) {
    super();
    this.bindNode(node);
    const { width: columns, height: rows } = BoardSize;
    // Takes the gaps and both borders off the width and divides the rest: a node 736 wide with 7
    // columns gives (736 - 6 - 30) / 7 = 100.
    const side = (node.width - MARGIN * (columns - 1) - 2 * PADDING) / columns;
    const cell = { width: side, height: side };
    // Follows from the square cells: 9 rows of 100 give 900 + 8 + 30 = 938. The height the node
    // had before is overwritten.
    node.height = side * rows + (rows - 1) * MARGIN + 2 * PADDING;
    const { gameBoard } = boardData;
    // A board that is already initialised keeps the items a test has put on it.
    if (!gameBoard.isInit) boardData.initBoardData();
    gameBoard.initBoardSize(BoardSize, cell, MARGIN, PADDING);
    // Must be set before the first call of `layer`, which hands it to each new layer.
    this.context = { boardSize: BoardSize, boardGridSize: cell, gameBoard };
    this.backgroundLayer = this.layer(GameBoardBackgroundLayer, 'bg');
    this.statusLayer = this.layer(GameBoardStatusLayer, 'status');
    this.itemLayer = this.layer(GameBoardItemLayer, 'item');
    this.coverLayer = this.layer(GameBoardCoverLayer, 'cover');
    this.promptLayer = this.layer(GameBoardPromptLayer, 'prompt');
    // Sizes these four before `makeCells` adds views to them. The item layer is not part of this
    // loop.
    for (const layer of [this.backgroundLayer, this.statusLayer, this.coverLayer, this.promptLayer]) {
      layer.resizeCell(cell, columns, MARGIN, PADDING);
    }
    this.animationLayer = this.layer(GameBoardAnimationLayer, 'animation');
    const backgroundNode = this.getNodeWithName('animation_bg');
    // The background node is optional, unlike the layer nodes, whose absence throws.
    if (backgroundNode) this.animationLayer.setBackNode(backgroundNode);
    this.bubbleLayer = this.layer(GameBoardBubbleLayer, 'bubble');
    // Comes last because the cells are attached to the layers created above.
    this.makeCells();
  }

  /**
   * There is no flying animation here, so callers get undefined.
   */
  getItemFlayAnimation(): undefined {
    return undefined;
  }

  refreshGridItems(...vectors: Point[]): void {
    // The result is not awaited, so an item may still be refreshing when this method returns.
    for (const vector of vectors) void this.itemLayer.refreshItemAt(vector);
  }

  /**
   * Covers what surrounds an item, but not the item itself. Use `refreshGridItems` for that, or
   * `refresh` for both on the whole board.
   */
  refreshGridDisplay(...vectors: Point[]): void {
    for (const vector of vectors) {
      this.statusLayer.refreshStatusAt(vector);
      this.backgroundLayer.refreshGridAt(vector);
      this.coverLayer.refreshCoverAt(vector);
      this.promptLayer.refreshPromptAt(vector);
      this.animationLayer.refreshProduceAnimationAtVector(vector);
    }
  }

  refresh(): void {
    const vectors = this.context.gameBoard.boardGrids.map(({ vector }) => vector);
    this.refreshGridItems(...vectors);
    this.refreshGridDisplay(...vectors);
  }

  /**
   * Makes a new node on each call, so cells do not share one. The templates are looked up by name
   * among the prefabs of this view.
   */
  createNode(name: string): Node {
    const prefab = this.getPrefabWithName(name);
    if (!prefab) throw new Error(`The board has no template "${name}".`);
    return instantiate(prefab);
  }

  private layer<T extends GameBoardLayer>(Layer: NewClass<T>, name: string): T {
    const node = this.getNodeWithName(name);
    if (!node) throw new Error(`The board has no layer "${name}".`);
    // The layer gets this board as its owner before the board's constructor has finished, so
    // layers created later are still undefined at this point.
    const layer = new Layer(this, this.context);
    layer.bindNode(node);
    return layer;
  }

  private makeCells(): void {
    const { boardType } = this.boardData;
    // Each grid object is shared by its five cell views, so they all show the same model entry.
    for (const grid of this.context.gameBoard.boardGrids) {
      const tile = new GridView(this.backgroundLayer, this.boardData.getBoardGridColors());
      tile.bindNode(this.createNode('game_board_grid'));
      tile.boardGrid = grid;
      this.backgroundLayer.addGridView(tile);
      const status = new StatusView(this.statusLayer);
      // Here and for the cells below, the grid is assigned before the node is bound. The tile
      // above does it the other way round.
      status.boardGrid = grid;
      status.bindNode(this.createNode('game_board_status'));
      this.statusLayer.addStatus(status);
      const item = new ItemView(this.itemLayer);
      item.boardGrid = grid;
      item.bindNode(this.createNode('game_board_item'));
      this.itemLayer.addItemView(item);
      const cover = new CoverView(this.coverLayer);
      // Assigns in the order written, so the grid is set before the board type.
      Object.assign(cover, { boardGrid: grid, boardType });
      cover.bindNode(this.createNode('game_board_cover'));
      this.coverLayer.addCover(cover);
      const prompt = new PromptView(this.promptLayer);
      Object.assign(prompt, { boardGrid: grid, boardType });
      prompt.bindNode(this.createNode('game_board_prompt'));
      this.promptLayer.addPrompt(prompt);
    }
  }
}
