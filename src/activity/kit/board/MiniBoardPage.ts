import { runAfterGuide } from '#activity/kit/pages/runAfterGuide';
import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { MergeResult } from '#board/rules/MergeResult';
import type { BoardPage } from '#board/screen/BoardPage';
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

/** Appearance of an event's small board. */
export interface MiniBoardStyle {
  readonly cells: CustomBGType;
  /** Space between two cells before the board is scaled. */
  readonly gap?: number;
  /** Replaces the default animation of an item that moves to a target. */
  readonly animateItem?: (thing: Node, target: Point) => Tween<Node>;
}

/** Rewards for the handed-in items. `animationEnd` resolves when the animations of the items have ended. */
export interface HandInResult {
  readonly rewards: readonly RewardItem[];
  readonly animationEnd: Promise<unknown>;
}

/** Width and height of a cell before the board is scaled. */
const CELL_SIZE = 95;
const BUTTON_DELAY_SECONDS = 1.5;

class MiniBoardView extends GameBoardView {
  constructor(
    private readonly page: BaseView,
    data: BaseBoardData,
    private readonly size: Size,
    private readonly style: MiniBoardStyle,
    private readonly onMerged: (result: MergeResult) => void,
  ) {
    super(page, data);
  }

  override get boardSize(): Size {
    return this.size;
  }

  override get boardGridMargin(): number {
    return this.style.gap ?? super.boardGridMargin;
  }

  override get backgroundType(): CustomBGType {
    return this.style.cells;
  }

  override onMergeResult(result: MergeResult): void {
    super.onMergeResult(result);
    if (this.page.isActive()) this.onMerged(result);
  }

  override getItemFlayAnimation(thing: Node, target: Point): Tween<Node> | undefined {
    return this.style.animateItem?.(thing, target);
  }
}

/**
 * Base class for the page of an event with its own small board. The page's prefab needs the template "game_board" and
 * the node "board".
 */
export abstract class MiniBoardPage<Template extends keyof PrefabNodes = never>
  extends BaseView<Template>
  implements BoardPage
{
  private boardView: GameBoardView | undefined;
  private isButtonNeeded = false;

  protected abstract readonly rules: MiniBoardRules | undefined;
  protected abstract readonly style: MiniBoardStyle;
  /** Called when the animation of a merge has ended. */
  protected abstract onMerged(result: MergeResult): void;

  get board(): GameBoardView | undefined {
    return this.boardView;
  }

  get boardData(): BaseBoardData | undefined {
    return this.rules?.boardData;
  }

  override onInit(): void {
    const { boardData, rules, style } = this;
    const template = this.getPrefabWithName('game_board');
    const container = this.nodeHolder?.getNodeWithName('board');
    if (!rules || !boardData || !template || !container)
      throw new Error(
        `${this.viewClassName} needs rules with a board, the template "game_board" and the node "board".`,
      );
    const node = instantiate(template);
    container.addChild(node);
    const { boardSize: size } = rules;
    const board = new MiniBoardView(this, boardData, size, style, (result) => this.onMerged(result));
    const { boardGridMargin: gap, boardGridPadding: border } = board;
    node.width = size.width * (CELL_SIZE + gap) - gap + 2 * border;
    node.scale = container.width / node.width;
    board.bindNode(node);
    node.position = { x: -container.width / 2, y: (-board.boardHeight * node.scaleY) / 2 };
    board.boardPage = this;
    this.boardView = board;
  }

  override onOpen(_arg?: unknown): void {
    this.boardView?.onOpen();
  }

  override onClose(): void {
    this.boardView?.onClose();
  }

  // Members that `BoardPage` requires. They do nothing, because this page has no order bar and no information bar.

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

  /**
   * Hands in items with the ID `topItemId`, and moves copies of them to `to` (world coordinates). Returns undefined if
   * no item can be handed in.
   */
  protected handIn(to: Point): HandInResult | undefined {
    const { rules, boardView } = this;
    const topItemGrids = gridsWithTopItem(this.boardData, rules?.topItemId ?? '');
    if (!rules || !boardView || !topItemGrids.length) return undefined;
    const taken = topItemGrids.map((grid) => this.handInItem(boardView, rules, grid, to));
    return {
      rewards: taken.flatMap(({ rewards }) => rewards),
      animationEnd: Promise.all(taken.map(({ animationEnd }) => animationEnd)),
    };
  }

  /**
   * Places the next item on the board, animated from `position` (world coordinates). Returns false if the board is full
   * or no item is left.
   */
  protected addNextItem(position: Point): boolean {
    const { rules, boardView } = this;
    if (!rules || !boardView) return false;
    const from = boardView.convertWorldPositionToLocal(position);
    const put = placeNextItem(boardView, rules, from);
    if (put) boardView.puts.show(put, from);
    return put !== undefined;
  }

  /** Calls `run` at once, or after the current tutorial if the page is still open then. */
  protected afterGuide(run: () => void): void {
    runAfterGuide(this, run);
  }

  /**
   * Shows or hides a button that replaces another button. On an open page, the new button appears after a delay,
   * because players may still be tapping the old one.
   */
  protected showButtonLater(name: string, isNeeded: boolean): void {
    const button = this.nodeHolder?.getNodeWithName(name);
    if (!button) return;
    this.isButtonNeeded = isNeeded;
    if (!isNeeded || this.isOpening) button.active = isNeeded;
    else if (!button.active) {
      this.delayCall(BUTTON_DELAY_SECONDS, () => {
        button.active = this.isButtonNeeded;
      });
    }
  }

  private handInItem(board: GameBoardView, rules: MiniBoardRules, grid: GameBoardGrid, to: Point): HandInResult {
    const { item } = grid;
    if (grid.equalTo(board.selection.grid)) board.selection.reset();
    const rewards = rules.handIn(grid);
    board.refreshGridItems(grid.vector);
    board.refreshGridDisplay(grid.vector);
    return { rewards, animationEnd: Promise.resolve(item && board.puts.animateCopy(item, grid, to)) };
  }
}
