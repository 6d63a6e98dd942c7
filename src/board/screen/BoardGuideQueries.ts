/*
 * Finds board cells for tutorials and plays scripted steps on them. The queries filter the board's
 * cells by item, state or kind and return cells, or world rectangles built by `gridRectAt()`. The
 * scripted touches resolve a point to a cell, build a successful `BornResult` by hand and pass it
 * to `productions.showForGuide()`. The class keeps no state except the board, so each answer
 * reflects the cells at the time of the call.
 */
import { type Point, Rect } from '#engine/math';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { randomElement } from '#framework/utils/lists';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { ItemState, ItemType, TouchResult } from '../items/ItemDefine';
import { isItemLineAllSameType } from '../items/itemLines';
import { newItem } from '../items/newItem';
import { ProduceItem } from '../items/ProduceItem';
import { BornResult } from '../rules/BornResult';
import type { GameBoardView } from './GameBoardView';

/** The highlighted area of a tutorial is this much wider and higher than the cell. */
const EXTRA_SIZE = 10;

/** Tells tutorials where items are, and performs tutorial steps on the board. */
export class BoardGuideQueries {
  constructor(private readonly board: GameBoardView) {}

  /**
   * Returns a square centred on the cell in world coordinates. With a `gridWidth` of 100, the side
   * is 110 and the corner lies 55 before the centre on both axes. A vector without a cell gives a
   * square around the world origin, not an empty one.
   */
  gridRectAt(vector: Point): Rect {
    const side = this.board.gridWidth + EXTRA_SIZE;
    const grid = this.board.gameBoard.gridAt(vector);
    const center = grid ? this.board.toWorld(grid.center) : { x: 0, y: 0 };
    return new Rect(center.x - side / 2, center.y - side / 2, side, side);
  }

  /**
   * Frozen items are included here, unlike in `getUsableGrids()`; only invisible ones are dropped.
   * Lower states come first.
   */
  findGuideItemGrids(itemId: string): GameBoardGrid[] {
    return this.board.gameBoard.boardGrids
      .filter((grid) => grid.isItemValid && !grid.item?.isInvisible && grid.item?.itemId === itemId)
      .sort(byState);
  }

  gridRectsForItemId(itemId: string): Rect[] {
    return this.findGuideItemGrids(itemId).map(({ vector }) => this.gridRectAt(vector));
  }

  /**
   * Returns the prompted cells with the lowest and the highest item state, or nothing if there are
   * fewer than two. The spread makes a copy, because `sort()` would otherwise reorder the array
   * that `prompts` returned.
   */
  findGuideGrids(): GameBoardGrid[] {
    const grids = [...this.board.prompts.findPromptGrids()].sort(byState);
    const [first, last] = [grids[0], grids.at(-1)];
    return first && last && grids.length > 1 ? [first, last] : [];
  }

  anyNormalGridExceptProduceItem(): GameBoardGrid | undefined {
    return randomElement(this.getPlainGrids());
  }

  /**
   * Prefers the highest x, then the lowest y: of (5,0), (6,2) and (6,0), it returns (6,0). Sorting
   * in place is harmless, since `getPlainGrids()` returns a new array.
   */
  closestToWareNormalGridExceptProduceItem(): GameBoardGrid | undefined {
    return this.getPlainGrids().sort((a, b) => b.vector.x - a.vector.x || a.vector.y - b.vector.y)[0];
  }

  anyNormalGridWithProduceItem(): GameBoardGrid | undefined {
    return randomElement(this.getTapProducers());
  }

  /**
   * Returns one random producer that can produce now, as a list of one cell, or an empty list if
   * none is ready.
   */
  findGuideProduceGrids(): GameBoardGrid[] {
    const ready = this.getTapProducers().filter(({ item }) => item instanceof ProduceItem && item.canProduce);
    const found = randomElement(ready);
    return found ? [found] : [];
  }

  /**
   * Takes the last sealed cell in board order, so the result stays the same while the board does.
   * Without a sealed cell, the rectangle has no size.
   */
  getRandomRectBeingSealed(): Rect {
    const sealed = this.board.gameBoard.boardGrids.findLast((grid) => grid.isSealed);
    return sealed ? this.gridRectAt(sealed.vector) : new Rect(0, 0, 0, 0);
  }

  gridItemIdAt(vector: Point): string {
    return this.board.gameBoard.gridAt(vector)?.item?.itemId ?? '';
  }

  predictTutorialBornTouch(point: Point): boolean {
    const grid = this.board.gameBoard.touchTest(point);
    // `ConfirmUse` is accepted, too, because tutorials use items without asking the player.
    return [TouchResult.Born, TouchResult.ConfirmUse].includes(this.board.rules.touch.predictTouchResult(grid));
  }

  /** Makes the producer at `point` give the item `itemId`. This costs no energy. */
  async onTutorialBornTouch(point: Point, itemId: string): Promise<void> {
    const grid = this.board.gameBoard.touchTest(point);
    const item = newItem(itemId);
    if (grid && item) this.board.productions.showForGuide(BornResult.success.setBornGrid(grid).setBornItem(item));
  }

  async onTutorialUseResourceItemTouch(point: Point, _itemId: string): Promise<void> {
    const grid = this.board.gameBoard.touchTest(point);
    const row = grid?.item?.itemConfig;
    if (!grid || !row) return;
    // In tutorials, the player always gets one bingo coin instead of a random number.
    const count = row.useRestype === ResourceType.BingoCoin ? 1 : row.useResnum;
    const resource = { type: row.useRestype, count };
    this.board.productions.showForGuide(
      BornResult.success.setBornGrid(grid).setDisappear(true).setResourceInfo(resource),
    );
  }

  guideSelectBubble(): void {
    const [first] = this.board.layers.bubble.bubbleViews;
    if (!first?.bubble) return;
    first.bubble.pause();
    this.board.boardPage?.onSelectDataProvider(first.bubble);
  }

  private getUsableGrids(): GameBoardGrid[] {
    return this.board.gameBoard.boardGrids.filter((grid) => grid.isItemValid && !grid.item?.isFrozen);
  }

  /**
   * Relies on `taskNeed`, which `BoardOrders.refreshTaskStatusFlagAt()` sets, so that tutorials
   * don't use up items that orders need.
   */
  private getPlainGrids(): GameBoardGrid[] {
    return this.getUsableGrids().filter(
      ({ item, isItemProduce }) => !isItemProduce && !item?.taskNeed && isItemLineAllSameType(item?.itemId ?? ''),
    );
  }

  private getTapProducers(): GameBoardGrid[] {
    return this.getUsableGrids().filter(({ item }) => item?.itemConfig?.isCreator === ItemType.TapProduce);
  }
}

/**
 * A cell without an item counts as `Normal`. Cells with equal states keep their order, because
 * `sort()` is stable.
 */
const byState = (a: GameBoardGrid, b: GameBoardGrid): number =>
  (a.item?.state ?? ItemState.Normal) - (b.item?.state ?? ItemState.Normal);
