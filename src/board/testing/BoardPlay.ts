import type { UnclaimedData } from '#data/parts/UnclaimedData';
import type { Point } from '#engine/math';
import { mergeShown } from '../boardMoments';
import type { BaseBoardData } from '../data/BaseBoardData';
import { BoardSize } from '../grid/BoardSizes';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { BoxProduceItem } from '../items/BoxProduceItem';
import { DragResult, TouchResult } from '../items/ItemDefine';
import { curBoardBubbleBreakItemId } from '../items/itemRows';
import { newItem } from '../items/newItem';
import { ProduceItem } from '../items/ProduceItem';
import { PropItem } from '../items/PropItem';
import { BoardRules } from '../rules/BoardRules';
import type { BornResult } from '../rules/BornResult';
import type { DragItemHandler } from '../rules/handlers/DragItemHandler';
import type { PutItemHandler } from '../rules/handlers/PutItemHandler';
import type { TouchItemHandler } from '../rules/handlers/TouchItemHandler';
import { applyProduction, countProduction } from '../rules/moves/applyProduction';
import type { BoardInPlay } from '../rules/moves/BoardInPlay';
import { mergeItems } from '../rules/moves/mergeItems';
import { processItem } from '../rules/moves/processItem';
import type { PutResult } from '../rules/PutResult';

const CELL = { width: 90, height: 90 };

/** A board and its received items. */
export interface PlayedBoard<Data extends BaseBoardData = BaseBoardData> {
  readonly data: Data;
  readonly received: UnclaimedData;
}

/**
 * Plays one board by its rules, without a screen. `check()` throws if the player has too many or too few of an item.
 */
export class BoardPlay<Data extends BaseBoardData = BaseBoardData> implements PlayedBoard<Data>, BoardInPlay {
  readonly rules: BoardRules;
  /** How many of each item the player should have, by item id. */
  private readonly expectedCounts = new Map<string, number>();

  readonly data: Data;
  readonly received: UnclaimedData;

  constructor({ data, received }: PlayedBoard<Data>) {
    this.data = data;
    this.received = received;
    if (!data.gameBoard.isInit) data.initBoardData();
    data.gameBoard.initBoardSize(BoardSize, CELL, 1, 15);
    this.rules = new BoardRules({ gameBoard: data.gameBoard, boardSize: BoardSize, boardGridSize: CELL });
    this.addExpected(...this.getOwnedItemIds());
  }

  get boardData(): Data {
    return this.data;
  }

  get drag(): DragItemHandler {
    return this.rules.drag;
  }

  get touch(): TouchItemHandler {
    return this.rules.touch;
  }

  get puts(): PutItemHandler {
    return this.rules.put;
  }

  toWorld(point: Point): Point {
    return point;
  }

  addToReceivedItems(itemId: string): void {
    this.received.addItem(itemId);
  }

  get grids(): readonly GameBoardGrid[] {
    return this.data.gameBoard.boardGrids;
  }

  /** Cells with an item that is not covered. */
  get movableGrids(): GameBoardGrid[] {
    return this.grids.filter(({ isItemValid, item }) => isItemValid && !item?.isFrozen);
  }

  /** Adds an item to the received items. */
  give(id: string): void {
    this.addExpected(id);
    this.received.addItem(id);
  }

  /** Puts the next received item on the board. Returns false if that is not possible. */
  receive(): boolean {
    const { received } = this;
    const id = received.firstItemId;
    const item = newItem(id);
    if (!id || !item || !this.puts.putItemFromPosition(item, { x: 300, y: 0 }).isSuccess) return false;
    return received.takeItemWithId(id);
  }

  /** Replaces all items on the board. `items` has the item ids by cell ("x,y"). */
  replaceItems(items: Readonly<Record<string, string>>): void {
    for (const grid of this.grids) if (grid.item) this.sell(grid);
    for (const [cell, id] of Object.entries(items)) {
      const grid = this.at(cell);
      grid.item = newItem(id);
      this.addExpected(id);
    }
  }

  /** Returns the cell at "x,y". */
  at(cell: string): GameBoardGrid {
    const [x = 0, y = 0] = cell.split(',').map(Number);
    const grid = this.grids[x + y * BoardSize.width];
    if (!grid) throw new Error(`The board has no cell ${cell}.`);
    return grid;
  }

  drop(from: GameBoardGrid, to: GameBoardGrid): DragResult {
    const result = this.drag.predictDragResult(from, to);
    if (result === DragResult.Switch) this.drag.switchBoardGridItem(from, to);
    else if (result === DragResult.Merge) assertHappened(this.mergeOnto(from, to), result);
    else if (result === DragResult.Universal) assertHappened(this.mergeOnto(from, to, true), result);
    else if (result === DragResult.Boost) assertHappened(this.boost(from, to), result);
    else if (result === DragResult.Process) this.process(from, to);
    return result;
  }

  tap(grid: GameBoardGrid): TouchResult {
    const result = this.touch.predictTouchResult(grid);
    if (result === TouchResult.Select) this.touch.selectBoardGrid(grid);
    if (result === TouchResult.Born) this.born(this.touch.boardGridItemBorn(grid));
    return result;
  }

  sell(grid: GameBoardGrid): void {
    this.removeExpected(grid.item?.itemId);
    this.clear(grid);
  }

  born(result: BornResult): void {
    const { bornGrid: grid } = result;
    if (!grid) return;
    const { item } = grid;
    if (result.unlockBox && item instanceof BoxProduceItem && !this.data.gameBoard.hasBoxBeingUnlock) item.unlock();
    applyProduction(this, result);
    if (result.disappear) this.removeExpected(item?.itemId);
    this.addExpectedResults(...result.placedItems.map(({ put }) => put));
    countProduction(this, result);
  }

  /** Returns false if the items can't merge. `universal` must be true if one of them is a universal prop. */
  mergeOnto(from: GameBoardGrid, to: GameBoardGrid, universal = false): boolean {
    const result = mergeItems(this, from, to, { universal });
    if (!result.isSuccess) return false;
    const { dragItem, targetItem, nextItemId, second, gifts, bubble } = result;
    this.removeExpected(dragItem?.itemId, targetItem?.itemId);
    this.addExpected(nextItemId);
    this.addExpectedResults(...(second ? [second] : []), ...gifts);
    if (bubble) this.addExpected(this.bubbleLeftoverId);
    // There is no animation, so the merge counts as shown at once.
    mergeShown.emit(result, to.center, this.data.boardType);
    return true;
  }

  /** Uses a booster on a producer. The booster can be in either cell. */
  boost(a: GameBoardGrid, b: GameBoardGrid): boolean {
    const booster = [a.item, b.item].find((item) => item instanceof PropItem)?.itemId;
    const { isSuccess, supply } = this.drag.boostProduceItem(a, b);
    if (!isSuccess) return false;
    if (b.item instanceof ProduceItem) b.item.speedUp(Number(supply));
    this.removeExpected(booster);
    return true;
  }

  /**
   * Calls `handIn`, which must hand in an order. Then expects the items `taken` to be gone. All new items count as the
   * reward.
   */
  recordOrder(taken: readonly string[], handIn: () => void): void {
    handIn();
    this.removeExpected(...taken);
    const left = new Map(this.expectedCounts);
    for (const id of this.getOwnedItemIds()) {
      const count = left.get(id) ?? 0;
      if (count > 0) left.set(id, count - 1);
      else this.addExpected(id);
    }
  }

  /** Throws if the player's items differ from the expected ones. */
  check(move: string): void {
    const found = new Map<string, number>();
    for (const id of this.getOwnedItemIds()) found.set(id, (found.get(id) ?? 0) + 1);
    for (const id of new Set([...found.keys(), ...this.expectedCounts.keys()])) {
      const [is, expected] = [found.get(id) ?? 0, this.expectedCounts.get(id) ?? 0];
      if (is !== expected) throw new Error(`${move}: expected ${expected} of item ${id}, found ${is}.`);
    }
  }

  /** Id of the item that a bubble leaves when its time is over. */
  private get bubbleLeftoverId(): string | undefined {
    return curBoardBubbleBreakItemId(this.data.boardType);
  }

  private process(from: GameBoardGrid, to: GameBoardGrid): void {
    const { item } = from;
    const products = processItem(this, from, to);
    if (products.length) this.removeExpected(item?.itemId);
    this.addExpectedResults(...products);
  }

  private addExpectedResults(...puts: readonly PutResult[]): void {
    this.addExpected(...puts.map(({ item }) => item?.itemId));
  }

  private clear(grid: GameBoardGrid): void {
    grid.item?.stopPlaying();
    grid.clearItem();
  }

  protected addExpected(...ids: readonly (string | undefined)[]): void {
    for (const id of ids) if (id) this.expectedCounts.set(id, (this.expectedCounts.get(id) ?? 0) + 1);
  }

  protected removeExpected(...ids: readonly (string | undefined)[]): void {
    for (const id of ids) if (id) this.expectedCounts.set(id, (this.expectedCounts.get(id) ?? 0) - 1);
  }

  protected getOwnedItemIds(): string[] {
    return [
      ...this.grids.flatMap(({ item }) => item?.itemId ?? []),
      ...this.received.datas.flatMap(({ itemId, count }) => Array<string>(count).fill(itemId)),
      // Each bubble counts as the item that it will leave.
      ...this.data.gameBubbles.flatMap(() => this.bubbleLeftoverId ?? []),
    ];
  }
}

function assertHappened(isDone: boolean, prediction: DragResult): void {
  if (!isDone) throw new Error(`The rules predicted ${DragResult[prediction]}, but refused it.`);
}
