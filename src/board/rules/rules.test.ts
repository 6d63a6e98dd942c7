/*
 * Checks the rules for dragging, tapping, merging and placing items against a real board from a
 * player's save, not a mock. The setup fills small config tables, adds the player data on a
 * headless stage, and takes the board from it. The tests then put items into cells by index and
 * ask a handler what would happen, or let it act and read the cells again. All handlers share one
 * context, so what one changes on the board is visible to the others.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { MainboardModel, MergeItemModel, PackModel, ToolItemRuleModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { BoardSize } from '../grid/BoardSizes';
import type { GameBoard } from '../grid/GameBoard';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { BornActionResult, DragResult, ItemState, ItemType, PropItemType, TouchResult } from '../items/ItemDefine';
import { ItemFactory } from '../items/ItemFactory';
import { ProduceItem } from '../items/ProduceItem';
import { BoardController } from '../registry/BoardController';
import { DragItemHandler } from './handlers/DragItemHandler';
import { PutItemHandler } from './handlers/PutItemHandler';
import { TouchItemHandler } from './handlers/TouchItemHandler';
import './allRules';
import '../data/UserBoardDataModel';

let board: GameBoard;
let drag: DragItemHandler;
const options = { isAutoMerge: false, autoMergeStep: 0 };

beforeEach(() => {
  const stage = new Stage();
  fillSaveTables();
  // Only the row of item 11 uses these fields. The tests below expect it to give item 1, which is
  // the id at the start of `createData`.
  const producer = { outPut: 5, storeNum: 1, cdTime: 60, createData: ['1_10_0'], mergeTarget: '0' };
  // The merge targets cover three cases: a row that exists (1 to 2), an id without a row (3 to
  // 404), and "0" for an item at the end of its chain (4 and 8). Row 22 names itself as its
  // target.
  fillTable(MergeItemModel, [
    { id: '1', lv: 1, ownchain: '9', mergeTarget: '2' },
    { id: '2', lv: 2, ownchain: '9', mergeTarget: '3' },
    { id: '3', lv: 3, ownchain: '9', mergeTarget: '404' },
    { id: '4', lv: 4, ownchain: '9', mergeTarget: '0' },
    { id: '7', lv: 7, ownchain: '9', mergeTarget: '8' },
    { id: '8', lv: 8, ownchain: '9', mergeTarget: '0' },
    { id: '11', ...producer, isCreator: ItemType.TapProduce, energyUse: 1 },
    { id: '21', isCreator: ItemType.Prop, useRestype: PropItemType.Universal, lv: 1, mergeTarget: '0' },
    { id: '22', isCreator: ItemType.Prop, useRestype: PropItemType.Booster, lv: 1, useResnum: 60, mergeTarget: '22' },
  ]);
  fillTable(MainboardModel, []);
  fillTable(ToolItemRuleModel, []);
  fillTable(PackModel, []);
  stage.entry.addManager(PlayerManager);
  TickManager.syncTimestamp(1_800_000_000);
  const data = PlayerManager.instance?.userData.boardData?.boardData;
  if (!data) throw new Error('The save has no board.');
  // The board is read only after this call, and the drag handler gets that same object. A handler
  // with another board would not see the items that `put` places.
  data.initBoardData();
  board = data.gameBoard;
  const cell = { width: 90, height: 90 };
  board.initBoardSize(BoardSize, cell, 1, 15);
  const context = { gameBoard: board, boardSize: BoardSize, boardGridSize: cell };
  drag = new DragItemHandler(context);
});

/**
 * Throws on a wrong index, so that a mistake in a test does not look like a broken rule.
 */
const cell = (index: number): GameBoardGrid => {
  const grid = board.boardGrids[index];
  if (!grid) throw new Error(`no cell ${index}`);
  return grid;
};

/**
 * Replaces whatever the cell holds. The state is set on the new item afterwards, so a test can
 * cover an item without going through the game's own steps.
 */
const put = (index: number, id: string, state = ItemState.Normal): GameBoardGrid => {
  const grid = cell(index);
  grid.item = ItemFactory.createItem(id);
  if (grid.item) grid.item.state = state;
  return grid;
};

const context = () => drag.gameBoardContext;

describe('a drag', () => {
  // The dragged item goes to cell 0 and is in the normal state in every row; the state column
  // applies only to the target in cell 1. Compare the two pairs that cannot merge: 4 on 4 swaps
  // because its target is "0", but 3 on 3 returns because item 404 has no row.
  test.each([
    ['merges equal items', '1', '1', ItemState.Normal, DragResult.Merge],
    ['merges with the same item under ice', '1', '1', ItemState.Sealed, DragResult.Merge],
    ['returns from a covered item', '1', '1', ItemState.Invisible, DragResult.Reset],
    ['returns from another item under ice', '1', '2', ItemState.Sealed, DragResult.Reset],
    ['swaps different items', '1', '2', ItemState.Normal, DragResult.Switch],
    ['swaps two items of the highest level', '4', '4', ItemState.Normal, DragResult.Switch],
    ['returns if the next item is unknown', '3', '3', ItemState.Normal, DragResult.Reset],
    ['raises an item with a universal prop', '21', '2', ItemState.Normal, DragResult.Universal],
    ['swaps an item with a prop', '2', '21', ItemState.Normal, DragResult.Switch],
  ])('%s', (_what, dragged, target, state, result) => {
    expect(drag.predictDragResult(put(0, dragged), put(1, target, state))).toBe(result);
  });

  test('leaves one new item after a merge', () => {
    // The target starts under ice. The merged item 2 must take its cell in the normal state, and
    // the cell of the dragged item must become empty.
    const result = drag.mergeBoardGridWith(put(0, '1'), put(1, '1', ItemState.Sealed), options);
    expect([result.isSuccess, cell(0).item, cell(1).item?.itemId, cell(1).item?.state]).toEqual([
      true,
      undefined,
      '2',
      ItemState.Normal,
    ]);
    // A merge that fails must not use up either item, so both cells still hold item 3.
    expect(drag.mergeBoardGridWith(put(0, '3'), put(1, '3'), options).isSuccess).toBe(false);
    expect([cell(0).item?.itemId, cell(1).item?.itemId]).toEqual(['3', '3']);
  });

  test('uses up a booster only on an empty producer', () => {
    const full = put(1, '11');
    // With one item in stock the booster only swaps places. At 0 the same pair gives a boost, and
    // the booster is still in cell 0 because a prediction moves nothing.
    if (full.item instanceof ProduceItem) full.item.produceCount = 1;
    expect(drag.predictDragResult(put(0, '22'), full)).toBe(DragResult.Switch);
    if (full.item instanceof ProduceItem) full.item.produceCount = 0;
    expect(drag.predictDragResult(cell(0), full)).toBe(DragResult.Boost);
    // The supply equals `useResnum` of row 22, which is 60.
    expect(drag.boostProduceItem(cell(0), full).supply).toBe(60);
    expect([cell(0).isEmpty, full.item?.itemId]).toEqual([true, '11']);
  });
});

describe('a producer', () => {
  let grid: GameBoardGrid;
  let touch: TouchItemHandler;
  const energy = () => PlayerManager.instance?.userData.resData.getResourceByType(ResourceType.Power) ?? 0;

  beforeEach(() => {
    grid = put(10, '11');
    // The stock is set by hand, so that an empty producer is not the reason when a tap gives
    // nothing.
    if (grid.item instanceof ProduceItem) grid.item.produceCount = 2;
    touch = new TouchItemHandler(context());
  });

  test('is selected by the first tap, and gives an item with the next one', () => {
    expect(touch.predictTouchResult(grid)).toBe(TouchResult.Select);
    // A tap on a producer that is not selected must give nothing, even with energy and stock
    // available.
    expect(touch.boardGridItemBorn(grid).isSuccess).toBe(false);
    touch.selectBoardGrid(grid);
    expect(touch.predictTouchResult(grid)).toBe(TouchResult.Born);
    const before = energy();
    const result = touch.boardGridItemBorn(grid);
    // The energy falls by 1, the `energyUse` of row 11.
    expect([result.bornItem?.itemId, before - energy()]).toEqual(['1', 1]);
  });

  // Each row blocks production in one way only, after the producer has been selected, so the
  // expected reason cannot come from a missing selection.
  test.each([
    ['without energy', BornActionResult.EnergyNotEnough],
    ['without store', BornActionResult.ItemNoStore],
    ['on a full board', BornActionResult.BoardFull],
  ])('gives nothing %s, and takes no energy', (what, reason) => {
    touch.selectBoardGrid(grid);
    const producer = grid.item as ProduceItem;
    if (reason === BornActionResult.EnergyNotEnough) {
      PlayerManager.instance?.userData.resData.setResourceByType(ResourceType.Power, 0);
    }
    if (reason === BornActionResult.ItemNoStore) producer.produceCount = 0;
    // Fills only the empty cells, so the producer in cell 10 stays where it is.
    if (what === 'on a full board') board.boardGrids.forEach((each, index) => void (each.isEmpty && put(index, '2')));
    // Read after the blocking change and before the tap. The comparison therefore shows only what
    // the tap itself takes.
    const before = [energy(), producer.produceCount];
    expect(touch.boardGridItemBorn(grid).actionResult).toBe(reason);
    expect([energy(), producer.produceCount]).toEqual(before);
  });
});

test('puts an item on the nearest empty cell, or on the later one of two', () => {
  const putter = new PutItemHandler(context());
  const source = put(30, '11');
  const item = ItemFactory.createItem('1');
  if (!item) throw new Error('no item');
  const cells = Array.from({ length: 4 }, () => putter.putItemFromBoardGrid(item, source).putGrid);
  // Rows have 7 cells, so the neighbours of cell 30 are 23, 29, 31 and 37, all at distance 1. The
  // highest index wins each tie, and every put fills a cell, which leaves the next lower one for
  // the following put.
  expect(cells.map((grid) => grid && board.transformVectorToIndex(grid.vector))).toEqual([37, 31, 29, 23]);
});

test('gives a star for a merge to level 8 on the main board', () => {
  // A fixed random number gives the same result in every run.
  vi.spyOn(Math, 'random').mockReturnValue(0.99);
  BoardController.enterBoard(BoardType.MAIN);
  const gifts = (id: string) => drag.mergeBoardGridWith(put(0, id), put(1, id), options).giftStarItemId;
  // Two items 1 become item 2 at level 2, which is below the minimum of 8. Two items 7 become item
  // 8 at level 8, which just reaches it.
  expect([gifts('1'), gifts('7')]).toEqual([[], ['10225']]);
  BoardController.exitBoard(BoardType.MAIN);
  vi.restoreAllMocks();
});
