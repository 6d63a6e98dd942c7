/*
 * Holds the cells of a board in one flat array and answers questions about their items, such as
 * free space, counts and the box being unlocked. The cells come from `initBoardGrids()` or from
 * saved records, and `initBoardSize()` then places them. Lookups by column and row turn the
 * position into an array index, so they rely on the order of the cells and on the current width.
 */
import { equals } from '@bufbuild/protobuf';
import type { Point, Size } from '#engine/math';
import * as pb from '#schema/pb';
import { BoxProduceItem } from '../items/BoxProduceItem';
import { GameBoardGrid } from './GameBoardGrid';

/**
 * The cells of one board, ordered row by row from the bottom left. Their positions are known after `initBoardSize()`.
 */
export class GameBoard {
  /**
   * Columns and rows. `initBoardFromCache()` doesn't set them, so on a new board `gridAt()` finds
   * nothing until `initBoardSize()` has run.
   */
  private size: Size = { width: 0, height: 0 };
  private grids: GameBoardGrid[] = [];

  get isInit(): boolean {
    return this.grids.length > 0;
  }

  get boardGrids(): readonly GameBoardGrid[] {
    return this.grids;
  }

  get isFull(): boolean {
    // Also true for a board without cells.
    return this.grids.every((grid) => !grid.isEmpty);
  }

  /** Number of empty cells. */
  get validGridCount(): number {
    return this.grids.filter((grid) => grid.isEmpty).length;
  }

  get hasBoxBeingUnlock(): boolean {
    return this.tryGetBoxBeingUnlock !== undefined;
  }

  get tryGetBoxBeingUnlock(): GameBoardGrid | undefined {
    return this.grids.find(({ item }) => item instanceof BoxProduceItem && item.isUnlocking);
  }

  get unlockingBoxTimeStamp(): number {
    const item = this.tryGetBoxBeingUnlock?.item;
    return item instanceof BoxProduceItem ? item.endCoolTimestamp : 0;
  }

  hasInvisibleGrid(): boolean {
    return this.grids.some((grid) => grid.isItemValid && grid.item?.isInvisible);
  }

  hasItemIdInBoard(id: string): boolean {
    return this.calItemNumInBoard(id) > 0;
  }

  calItemNumInBoard(id: string): number {
    // Frozen items don't count, so `hasItemIdInBoard()` doesn't find them either.
    return this.grids.filter(({ item }) => item?.itemId === id && !item.isFrozen).length;
  }

  hasLockedItems(): boolean {
    return this.grids.some((grid) => grid.isSealed);
  }

  transformVectorToIndex({ x, y }: Point): number {
    // On a board 7 cells wide, column 3 in row 2 has the index 3 + 2 * 7 = 17.
    return x + y * this.size.width;
  }

  transformIndexToVector(index: number): Point {
    const { width, height } = this.size;
    const isInside = index >= 0 && index < width * height;
    // Index 17 at width 7 gives column 3 and row 2. The result for an index outside the board is a
    // position that `gridAt()` rejects.
    return isInside ? { x: index % width, y: Math.floor(index / width) } : { x: -1, y: -1 };
  }

  gridAt(vector: Point): GameBoardGrid | undefined {
    const { x, y } = vector;
    // The index alone can't show that a column is outside: at width 7, column 7 of row 0 would
    // give the first cell of row 1.
    if (x < 0 || x >= this.size.width || y < 0 || y >= this.size.height) return undefined;
    return this.grids[this.transformVectorToIndex(vector)];
  }

  /** Returns the cell itself and its neighbours, also the diagonal ones. */
  gridsAround(grid: GameBoardGrid | undefined): GameBoardGrid[] {
    if (!grid) return [];
    const { x, y } = grid.vector;
    const rows = [y - 1, y, y + 1];
    // Positions outside the board are dropped, so a corner cell yields 4 cells and an inner one 9.
    return rows.flatMap((row) => [x - 1, x, x + 1].flatMap((column) => this.gridAt({ x: column, y: row }) ?? []));
  }

  touchTest(point: Point): GameBoardGrid | undefined {
    return this.grids.find((grid) => grid.rect.contains(point));
  }

  /** Removes all cells. `isInit` is false afterwards. */
  clear(): void {
    this.grids = [];
  }

  initBoardGrids(size: Size): void {
    this.size = size;
    // Adds to the existing cells, so the board must be empty. Rows form the outer loop to match
    // the index calculation.
    for (let y = 0; y < size.height; y++) {
      for (let x = 0; x < size.width; x++) this.grids.push(new GameBoardGrid({ x, y }));
    }
  }

  initBoardSize(size: Size, cell: Size, margin: number, padding: number): void {
    this.size = size;
    for (const grid of this.grids) {
      const { x, y } = grid.vector;
      // With padding 15, margin 1 and cells 100 wide, column 2 starts at 15 + 2 * 101 = 217. A
      // cell computes its `rect` once, at the first read, so this must run before any touch test.
      grid.location = { x: padding + x * (margin + cell.width), y: padding + y * (margin + cell.height) };
      grid.size = cell;
    }
  }

  initBoardFromCache(records: readonly pb.UserBoardGrid[]): void {
    // The old items are about to be dropped, so their countdowns have to end first.
    for (const grid of this.grids) grid.item?.stopPlaying();
    this.grids = records.map((record) => GameBoardGrid.deserialization(record));
  }

  /** Replaces the items of the cells that differ from `records`. */
  override(records: readonly pb.UserBoardGrid[]): void {
    for (const [index, record] of records.entries()) {
      const grid = this.grids[index];
      // Records are matched by their place in the list, not by their x and y. Equal cells keep
      // their item object and whatever it is doing.
      if (grid && !equals(pb.UserBoardGridSchema, record, grid.serialization())) grid.override(record);
    }
  }

  serialization(): pb.UserBoardGrid[] {
    return this.grids.map((grid) => grid.serialization());
  }
}
