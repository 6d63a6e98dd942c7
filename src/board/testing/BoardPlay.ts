import type { UnclaimedData } from '#data/parts/UnclaimedData';
import { eventDataBorn, MarkEnd, marksLeft, mergeShown, produced } from '../boardMoments';
import type { BaseBoardData } from '../data/BaseBoardData';
import { BoardSize } from '../grid/BoardSizes';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { BoxProduceItem } from '../items/BoxProduceItem';
import { DragResult, TouchResult } from '../items/ItemDefine';
import { newItem } from '../items/newItem';
import { ProduceItem } from '../items/ProduceItem';
import { PropItem } from '../items/PropItem';
import { settleMarks, withMarks } from '../marks/settleMarks';
import type { BornResult } from '../rules/BornResult';
import { DragItemHandler } from '../rules/handlers/DragItemHandler';
import { PutItemHandler } from '../rules/handlers/PutItemHandler';
import { TouchItemHandler } from '../rules/handlers/TouchItemHandler';
import type { MergeResult } from '../rules/MergeResult';
import { uncoverBeside } from '../rules/uncoverBeside';

const CELL = { width: 90, height: 90 };

/** A board, and what waits for a place on it. */
export interface PlayedBoard<Data extends BaseBoardData = BaseBoardData> {
  readonly data: Data;
  readonly received: UnclaimedData;
}

/**
 * One board, played by the rules alone, without a screen. Every result is booked: what lies on the board and waits for it
 * must be what the results say, after each move.
 */
export class BoardPlay<Data extends BaseBoardData = BaseBoardData> implements PlayedBoard<Data> {
  readonly drag: DragItemHandler;
  readonly touch: TouchItemHandler;
  readonly puts: PutItemHandler;
  /** How often each item should be there. */
  private readonly book = new Map<string, number>();

  readonly data: Data;
  readonly received: UnclaimedData;

  constructor({ data, received }: PlayedBoard<Data>) {
    this.data = data;
    this.received = received;
    if (!data.gameBoard.isInit) data.initBoardData();
    data.gameBoard.initBoardSize(BoardSize, CELL, 1, 15);
    const context = { gameBoard: data.gameBoard, boardSize: BoardSize, boardGridSize: CELL };
    this.drag = new DragItemHandler(context);
    this.touch = new TouchItemHandler(context);
    this.puts = new PutItemHandler(context);
    this.come(...this.owned());
  }

  get grids(): readonly GameBoardGrid[] {
    return this.data.gameBoard.boardGrids;
  }

  /** What a finger can lift. */
  get free(): GameBoardGrid[] {
    return this.grids.filter(({ isItemValid, item }) => isItemValid && !item?.isFrozen);
  }

  /** Won elsewhere: it waits until there is room. */
  give(id: string): void {
    this.come(id);
    this.received.addItem(id);
  }

  /** The next waiting item comes to the board. */
  receive(): boolean {
    const { received } = this;
    const id = received.firstItemId;
    const item = newItem(id);
    if (!id || !item || !this.puts.putItemFromPosition(item, { x: 300, y: 0 }).isSuccess) return false;
    return received.takeItemWithId(id);
  }

  /** The cells then hold these things and nothing else: "x,y" to the id. */
  lay(items: Readonly<Record<string, string>>): void {
    for (const grid of this.grids) if (grid.item) this.sell(grid);
    for (const [place, id] of Object.entries(items)) {
      const grid = this.at(place);
      grid.item = newItem(id);
      this.come(id);
    }
  }

  /** The cell at "x,y". */
  at(place: string): GameBoardGrid {
    const [x = 0, y = 0] = place.split(',').map(Number);
    const grid = this.grids[x + y * BoardSize.width];
    if (!grid) throw new Error(`The board has no cell ${place}.`);
    return grid;
  }

  /** Drops one cell's item on another cell. */
  drop(from: GameBoardGrid, to: GameBoardGrid): DragResult {
    const what = this.drag.predictDragResult(from, to);
    if (what === DragResult.Switch) this.drag.switchBoardGridItem(from, to);
    else if (what === DragResult.Merge) must(this.merged(this.drag.mergeBoardGridWith(from, to, this.options)), what);
    else if (what === DragResult.Universal) must(this.merged(this.drag.universalMergeBoardGridWith(from, to)), what);
    else if (what === DragResult.Boost) must(this.boost(from, to), what);
    else if (what === DragResult.Process) this.process(from, to);
    return what;
  }

  tap(grid: GameBoardGrid): TouchResult {
    const what = this.touch.predictTouchResult(grid);
    if (what === TouchResult.Select) this.touch.selectBoardGrid(grid);
    if (what === TouchResult.Born) this.born(this.touch.boardGridItemBorn(grid));
    return what;
  }

  sell(grid: GameBoardGrid): void {
    this.go(grid.item?.itemId);
    this.clear(grid);
  }

  /** What a view does with a production. */
  born(result: BornResult): void {
    const { bornGrid: grid } = result;
    if (!grid) return;
    const { item } = grid;
    if (result.unlockBox && item instanceof BoxProduceItem && !this.data.gameBoard.hasBoxBeingUnlock) item.unlock();
    if (result.disappear) this.sell(grid);
    const extras = result.extraItemInfos?.flatMap(({ items }) => items) ?? [];
    for (const each of [result.legacyItem, result.bornItem, ...extras]) if (each) this.place(each, grid);
    if (!result.isSuccess) return;
    for (const data of result.activityDatas ?? []) eventDataBorn.emit(data, grid, this.data.boardType);
    produced.emit(result, grid.center, this.data.boardType);
  }

  /** What a view does with a merge. */
  merged(result: MergeResult): boolean {
    const { targetGrid: grid } = result;
    if (!result.isSuccess || !grid) return false;
    const { dragItem, dragGrid, targetItem } = result;
    this.go(dragItem?.itemId, targetItem?.itemId);
    this.come(result.nextItemId);
    settleMarks(result, grid.item);
    const marked = withMarks([
      { item: dragItem, grid: dragGrid },
      { item: targetItem, grid },
    ]);
    if (marked.length) marksLeft.emit(marked, MarkEnd.Merged, grid.center, this.data.boardType);
    uncoverBeside(this.data.gameBoard, grid);
    for (const id of result.giftStarItemId) {
      const gift = newItem(id);
      if (gift) this.place(gift, grid);
    }
    mergeShown.emit(result, grid.center, this.data.boardType);
    return true;
  }

  /** Either cell may hold the booster. */
  boost(a: GameBoardGrid, b: GameBoardGrid): boolean {
    const booster = [a.item, b.item].find((item) => item instanceof PropItem)?.itemId;
    const { isSuccess, supply } = this.drag.boostProduceItem(a, b);
    if (!isSuccess) return false;
    if (b.item instanceof ProduceItem) b.item.speedUp(Number(supply));
    this.go(booster);
    return true;
  }

  /** Throws when an item has come or gone otherwise than the results said. */
  check(move: string): void {
    const found = new Map<string, number>();
    for (const id of this.owned()) found.set(id, (found.get(id) ?? 0) + 1);
    for (const id of new Set([...found.keys(), ...this.book.keys()])) {
      const [is, should] = [found.get(id) ?? 0, this.book.get(id) ?? 0];
      if (is !== should) throw new Error(`${move}: there are ${is} of ${id} instead of ${should}.`);
    }
  }

  private get options() {
    return { isAutoMerge: false, autoMergeStep: 0, boardType: this.data.boardType };
  }

  private process(from: GameBoardGrid, to: GameBoardGrid): void {
    const products = this.drag.toolHandleItem(from, to);
    if (!products.length) return;
    this.sell(from);
    for (const id of products) {
      const item = newItem(id);
      if (item) this.place(item, to);
    }
  }

  /** On a full board it waits. */
  private place(item: BaseItem, from: GameBoardGrid): void {
    const id = item.itemId ?? '';
    const isPlaced =
      this.puts.putItemFromBoardGrid(item, from).isSuccess ||
      this.puts.putItemFromPosition(item, from.center).isSuccess;
    if (isPlaced) this.come(id);
    else this.give(id);
  }

  private clear(grid: GameBoardGrid): void {
    grid.item?.leavePlay();
    grid.clearItem();
  }

  protected come(...ids: readonly (string | undefined)[]): void {
    for (const id of ids) if (id) this.book.set(id, (this.book.get(id) ?? 0) + 1);
  }

  protected go(...ids: readonly (string | undefined)[]): void {
    for (const id of ids) if (id) this.book.set(id, (this.book.get(id) ?? 0) - 1);
  }

  protected owned(): string[] {
    return [
      ...this.grids.flatMap(({ item }) => item?.itemId ?? []),
      ...this.received.datas.flatMap(({ itemId, count }) => Array<string>(count).fill(itemId)),
    ];
  }
}

function must(happened: boolean, what: DragResult): void {
  if (!happened) throw new Error(`${DragResult[what]} was foretold, and did not happen.`);
}
