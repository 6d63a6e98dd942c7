import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { MergeResult } from '#board/rules/MergeResult';
import type { BoardHost } from '#board/screen/BoardHost';
import { GameBoardView } from '#board/screen/GameBoardView';
import type { CustomBGType } from '#board/view/cells/CustomBGType';
import type { Point, Size } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import type { Tween } from '#engine/Tween';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { BaseView } from '#framework/views/BaseView';
import type { RewardItem } from '#schema/pb';
import { gridsWithTopItem, type MiniBoardRules, placeNextItem } from './miniBoard';
import { runAfterGuide } from './runAfterGuide';

/** How an event's own small board looks. */
export interface MiniBoard {
  readonly cells: CustomBGType;
  /** Between two cells. */
  readonly gap?: number;
  /** How things come onto it, if not in the usual way. */
  readonly fly?: (thing: Node, target: Point) => Tween<Node>;
}

/** The best things have left the board. */
export interface HandInResult {
  readonly paid: readonly RewardItem[];
  readonly flown: Promise<unknown>;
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
    private readonly size: Size,
    private readonly mini: MiniBoard,
    private readonly onMerged: (result: MergeResult) => void,
  ) {
    super(page, data);
  }

  override get boardSize(): Size {
    return this.size;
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

  protected abstract readonly rules: MiniBoardRules | undefined;
  protected abstract readonly mini: MiniBoard;
  /** A merge was shown to its end. */
  protected abstract onMerged(result: MergeResult): void;

  get board(): GameBoardView | undefined {
    return this.made;
  }

  get boardData(): BaseBoardData | undefined {
    return this.rules?.boardData;
  }

  override onInit(): void {
    const { boardData, rules, mini } = this;
    const template = this.getPrefabWithName('game_board');
    const place = this.nodeHolder?.getNodeWithName('board');
    if (!rules || !boardData || !template || !place) throw new Error(`${this.viewClassName} has no board.`);
    const node = instantiate(template);
    place.addChild(node);
    const { boardSize: size } = rules;
    const board = new MiniBoardView(this, boardData, size, mini, (result) => this.onMerged(result));
    const { boardGridMargin: gap, boardGridPadding: border } = board;
    node.width = size.width * (CELL + gap) - gap + 2 * border;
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

  /** All of the best things leave the board at once: what that has paid, and their way. Nothing when there are none. */
  protected handIn(to: Point): HandInResult | undefined {
    const { rules, made } = this;
    const tops = gridsWithTopItem(this.boardData, rules?.topItemId ?? '');
    if (!rules || !made || !tops.length) return undefined;
    const taken = tops.map((grid) => this.take(made, rules, grid, to));
    return { paid: taken.flatMap(({ paid }) => paid), flown: Promise.all(taken.map(({ flown }) => flown)) };
  }

  /** False when the next thing has no room, or there is none. */
  protected bringNext(place: Point): boolean {
    const { rules, made } = this;
    if (!rules || !made) return false;
    const from = made.convertWorldPositionToLocal(place);
    const put = placeNextItem(made, rules, from);
    if (put) made.puts.show(put, from);
    return put !== undefined;
  }

  /** The guide that has led here speaks to its end first. */
  protected afterGuide(run: () => void): void {
    runAfterGuide(this, run);
  }

  /** A way out that takes the place of a button which is tapped quickly: it comes a moment after that has gone. */
  protected showButtonLater(name: string, isNeeded: boolean): void {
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

  private take(board: GameBoardView, rules: MiniBoardRules, grid: GameBoardGrid, to: Point): HandInResult {
    const { item } = grid;
    if (grid.equalTo(board.selection.grid)) board.selection.reset();
    const paid = rules.handIn(grid);
    board.refreshGridItems(grid.vector);
    board.refreshGridDisplay(grid.vector);
    return { paid, flown: Promise.resolve(item && board.puts.animateCopy(item, grid, to)) };
  }
}
