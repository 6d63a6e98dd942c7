import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { MergeResult } from '#board/rules/MergeResult';
import type { BoardHost } from '#board/screen/BoardHost';
import { GameBoardView } from '#board/screen/GameBoardView';
import type { CustomBGType } from '#board/view/cells/CustomBGType';
import type { UnclaimedData } from '#data/parts/UnclaimedData';
import type { Point, Size } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import type { Tween } from '#engine/Tween';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { BaseView } from '#framework/views/BaseView';
import { afterGuide } from './afterGuide';

/** An event's own small board. */
export interface MiniBoard {
  readonly size: Size;
  readonly cells: CustomBGType;
  /** The best thing that its line brings. */
  readonly top: string;
  /** Takes the best thing off the board and pays for it, in this one step; the page shows what has happened. */
  onTop(grid: GameBoardGrid): void;
  /** What waits for the board. */
  readonly bag?: UnclaimedData | undefined;
  /** Between two cells. */
  readonly gap?: number;
  /** How things come onto it, if not in the usual way. */
  readonly fly?: (thing: Node, target: Point) => Tween<Node>;
}

/** As large as a cell of the main board, before the page has it drawn larger. */
const CELL = 95;
/** Seconds. */
const PAUSE = 1.5;

/** A merge board that an event's page describes. */
class MiniBoardView extends GameBoardView {
  constructor(
    private readonly page: BaseView,
    data: BaseBoardData,
    private readonly mini: MiniBoard,
    private readonly onMerged: (result: MergeResult) => void,
  ) {
    super(page, data);
  }

  override get boardSize(): Size {
    return this.mini.size;
  }

  override get boardGridMargin(): number {
    return this.mini.gap ?? super.boardGridMargin;
  }

  override get backgroundType(): CustomBGType {
    return this.mini.cells;
  }

  override onMergeResult(result: MergeResult): void {
    super.onMergeResult(result);
    if (this.page.isActive()) this.onMerged(result);
  }

  override getItemFlayAnimation(thing: Node, target: Point): Tween<Node> | undefined {
    return this.mini.fly?.(thing, target);
  }
}

/**
 * The page of an event that is played on a small board of its own. Its template holds "game_board" and has the node
 * "board", which the board fills; `eventPage` of the prefab kit makes the rest. What is handed in or taken out of the
 * bag is in the save before anything of it moves.
 */
export abstract class MiniBoardPage<Template extends keyof PrefabNodes = never>
  extends BaseView<Template>
  implements BoardHost
{
  private made: GameBoardView | undefined;
  private isWayNeeded = false;

  /** As the save holds it now. */
  abstract get boardData(): BaseBoardData | undefined;
  protected abstract readonly mini: MiniBoard;
  /** A merge was shown to its end. */
  protected abstract onMerged(result: MergeResult): void;

  get board(): GameBoardView | undefined {
    return this.made;
  }

  override onInit(): void {
    const { boardData, mini } = this;
    const template = this.getPrefabWithName('game_board');
    const place = this.nodeHolder?.getNodeWithName('board');
    if (!boardData || !template || !place) throw new Error(`${this.viewClassName} has no board.`);
    const node = instantiate(template);
    place.addChild(node);
    const board = new MiniBoardView(this, boardData, mini, (result) => this.onMerged(result));
    const { boardGridMargin: gap, boardGridPadding: border } = board;
    node.width = mini.size.width * (CELL + gap) - gap + 2 * border;
    node.scale = place.width / node.width;
    board.bindNode(node);
    node.position = { x: -place.width / 2, y: (-board.boardHeight * node.scaleY) / 2 };
    board.host = this;
    this.made = board;
  }

  override onOpen(_arg?: unknown): void {
    this.made?.onOpen();
  }

  override onClose(): void {
    this.made?.onClose();
  }

  // What a board asks of the screen around it: there is no bar and no warehouse here.

  async btnFlash(): Promise<void> {}
  checkCollectItems(): void {}
  onSelectDataProvider(): void {}
  onUnselectDataProvider(): void {}
  getRoseWorldPositon(): Point | undefined {
    return undefined;
  }
  receiveWorldPositionForAnimation(): Point | undefined {
    return undefined;
  }

  /** The best things that lie on the board. */
  protected get tops(): readonly GameBoardGrid[] {
    return topsOf(this.boardData, this.mini.top);
  }

  /** All of them leave the board at once; resolves when they have flown there. Nothing when there are none. */
  protected handIn(to: Point): Promise<unknown> | undefined {
    const { tops, made } = this;
    if (!made || !tops.length) return undefined;
    return Promise.all(tops.map((grid) => this.take(made, grid, to)));
  }

  /** The next thing of the bag comes onto the board. False when one of them has no room, or nothing waits. */
  protected takeFromBag(from: Point): boolean {
    const { bag } = this.mini;
    const itemId = bag?.firstItemId;
    if (!bag || !itemId || !this.made) return false;
    const { isSuccess } = this.made.putItemInBoardInsteadOfEvent({ manual: true, itemId, ...from });
    if (isSuccess) bag.takeItemWithId(itemId);
    return isSuccess;
  }

  /** The guide that has led here speaks to its end first. */
  protected afterGuide(run: () => void): void {
    afterGuide(this, run);
  }

  /** A way out that takes the place of a button which is tapped quickly: it comes a moment after that has gone. */
  protected offerWay(name: string, isNeeded: boolean): void {
    const way = this.nodeHolder?.getNodeWithName(name);
    if (!way) return;
    this.isWayNeeded = isNeeded;
    if (!isNeeded || this.isOpening) way.active = isNeeded;
    else if (!way.active) {
      this.delayCall(PAUSE, () => {
        way.active = this.isWayNeeded;
      });
    }
  }

  private take(board: GameBoardView, grid: GameBoardGrid, to: Point): Promise<void> | undefined {
    const { item } = grid;
    if (grid.equalTo(board.selection.grid)) board.selection.reset();
    this.mini.onTop(grid);
    board.refreshGridItems(grid.vector);
    board.refreshGridDisplay(grid.vector);
    return item && board.puts.flyCopy(item, grid, to);
  }
}

/** The best things of a small board, also without its page. */
export const topsOf = (data: BaseBoardData | undefined, top: string): readonly GameBoardGrid[] =>
  data?.gameBoard.boardGrids.filter(
    ({ isItemValid, item }) => isItemValid && !item?.isFrozen && item?.itemId === top,
  ) ?? [];
