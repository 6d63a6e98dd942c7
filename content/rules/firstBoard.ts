import { ItemState, ItemType, TOP_OF_THE_MERGE_LINE_MARK } from '#board/items/ItemDefine';
import { is, list, number } from '../loadTables';
import type { Inspection } from './Inspection';
import type { Making } from './making';

const [WIDTH, HEIGHT] = [7, 9];
/** Value of `type` for an empty cell. */
const EMPTY_CELL = 3;
/** Player level by which the player must be able to release all covered items. */
const MAX_LEVEL = 25;
/** Id of the item for the tutorial's first merge. Two of them are on the board at the start. */
const TUTORIAL_ITEM = '10001';

interface Cell {
  readonly grid: string;
  readonly item: string;
  readonly x: number;
  readonly y: number;
  isOpen: boolean;
  isSealed: boolean;
}

/**
 * Checks that players can release all covered items of the main board by level `MAX_LEVEL`. Returns the number of
 * released cells for each player level at which any are released.
 */
export function checkFirstBoard(inspection: Inspection, making: Making): ReadonlyMap<number, number> {
  const { rows, report } = inspection;
  const cells = readCells(inspection);
  if (cells.length !== WIDTH * HEIGHT) report('board', `${cells.length} of ${WIDTH * HEIGHT} cells`);
  if (is(rows('mainboards')[0]?.type, EMPTY_CELL)) report('board', 'the first row must hold an item');
  const opened = new Map<number, number>();
  for (let level = 1; level <= MAX_LEVEL; level++) {
    const count = playLevel(level, cells, inspection, making);
    if (count) opened.set(level, count);
  }
  for (const { isOpen, grid } of cells) if (!isOpen) report(`board ${grid}`, 'can never be released');
  if (making.seeds.filter((id) => id === TUTORIAL_ITEM).length !== 2)
    report('board', `the merge tutorial needs exactly two items ${TUTORIAL_ITEM} at the start`);
  return opened;
}

function readCells({ rows, report, item }: Inspection): readonly Cell[] {
  const cells = new Map<string, Cell>();
  for (const row of rows('mainboards')) {
    const where = `board ${row.grid}`;
    const [x = Number.NaN, y = Number.NaN] = list(row.grid).map(Number);
    if (!(x >= 0 && x < WIDTH && y >= 0 && y < HEIGHT) || cells.has(row.grid))
      report(where, 'is outside of the board, or has two rows');
    if (!/^[0-3]$/.test(row.type)) report(where, `type ${row.type}`);
    const isCovered = is(row.type, ItemState.Invisible, ItemState.Sealed);
    if (item(where, row.item)?.mergeTarget === TOP_OF_THE_MERGE_LINE_MARK && isCovered)
      report(where, 'a covered item on the highest level of its line can never be released');
    const isOpen = is(row.type, ItemState.Normal, EMPTY_CELL);
    cells.set(row.grid, { grid: row.grid, item: row.item, x, y, isOpen, isSealed: is(row.type, ItemState.Sealed) });
  }
  return [...cells.values()];
}

/** Releases all covered cells that players can release at this level, and returns their number. */
function playLevel(level: number, cells: readonly Cell[], { items }: Inspection, { gifts, since }: Making): number {
  const isBeside = (one: Cell, other: Cell) => Math.abs(one.x - other.x) + Math.abs(one.y - other.y) === 1;
  const canMatch = ({ item }: Cell, free: number): boolean => {
    const row = items.get(item);
    const [line = '', size] = [row?.ownchain, number(row?.lv)];
    // The higher the item's level, the more open cells the player needs to merge it.
    if (is(row?.isCreator, ItemType.Merge)) return (since.get(line) ?? 99) <= level && free > size + 3;
    const own = gifts.filter((gift) => gift.level <= level && items.get(gift.id)?.ownchain === line);
    return own.reduce((sum, { id }) => sum + 2 ** (number(items.get(id)?.lv) - 1), 0) >= 2 ** (size - 1);
  };
  let opened = 0;
  for (let goesOn = true; goesOn; ) {
    goesOn = false;
    const free = cells.filter(({ isOpen }) => isOpen).length;
    for (const cell of cells.filter(({ isOpen }) => !isOpen)) {
      // An open cell beside a hidden item reveals it.
      if (!cell.isSealed && cells.some((other) => other.isOpen && isBeside(cell, other))) {
        cell.isSealed = true;
        goesOn = true;
      }
      if (!cell.isSealed || !canMatch(cell, free)) continue;
      cell.isOpen = true;
      goesOn = true;
      opened++;
    }
  }
  return opened;
}
