import { fileURLToPath } from 'node:url';
import { beforeAll, expect, test, vi } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/BoardType';
import { Logger, LoggerLevel } from '#framework/Logger';
import { ResourceType } from '#framework/ResourceDefine';
import { TickManager } from '#framework/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { readConfig } from '#tools/schema/packConfig';
import type { MainBoardData } from '../data/MainBoardData';
import { MainBoardData as BoardData } from '../data/MainBoardData';
import { BoardSize } from '../grid/BoardSizes';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import type { BaseItem } from '../items/BaseItem';
import { BoxProduceItem } from '../items/BoxProduceItem';
import { DragResult, TouchResult } from '../items/ItemDefine';
import { BoardController } from '../registry/BoardController';
import { DragItemHandler } from './handlers/DragItemHandler';
import { PutItemHandler } from './handlers/PutItemHandler';
import { TouchItemHandler } from './handlers/TouchItemHandler';
import './allRules';
import '../data/UserBoardDataModel';

const MOVES = 100_000;
const CELL = { width: 90, height: 90 };
const options = { isAutoMerge: false, autoMergeStep: 0, boardType: BoardType.MAIN };

let stage: Stage;
let data: MainBoardData;

beforeAll(() => {
  stage = new Stage();
  Logger.setLogLevel(LoggerLevel.ERROR);
  const tables = fileURLToPath(new URL('../../../content/tables', import.meta.url));
  ClientConfigManager.override(readConfig([tables]));
  stage.entry.addManager(PlayerManager);
  TickManager.syncTimestamp(1_800_000_000);
  const board = PlayerManager.instance?.userData.boardData?.boardData;
  if (!board) throw new Error('The save has no board.');
  data = board;
  data.initBoardData();
  data.gameBoard.initBoardSize(BoardSize, CELL, 1, 15);
  BoardController.enterBoard(BoardType.MAIN);
});

/** Any numbers from 0 up to 1, but always the same. */
function numbers(seed: number): () => number {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
}

/** What lies on the board, in any order. */
const inventory = (): string[] => data.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []).sort();

const without = (ids: readonly string[], ...gone: readonly (string | undefined)[]): string[] => {
  const left = [...ids];
  for (const id of gone) {
    const index = left.indexOf(id ?? '');
    if (index < 0) throw new Error(`${id} was not there to be taken`);
    left.splice(index, 1);
  }
  return left;
};

test('a hundred thousand moves: nothing appears or vanishes but by the rules', async () => {
  const random = numbers(7);
  vi.spyOn(Math, 'random').mockImplementation(random);
  const context = { gameBoard: data.gameBoard, boardSize: BoardSize, boardGridSize: CELL };
  const drag = new DragItemHandler(context);
  const touch = new TouchItemHandler(context);
  const putter = new PutItemHandler(context);
  const anyCell = (): GameBoardGrid => data.gameBoard.boardGrids[Math.floor(random() * 63)] as GameBoardGrid;
  const seen = new Set<string>();

  /** Items that come of a move find a cell, or are told to have none. */
  const place = (items: readonly (BaseItem | undefined)[], from: GameBoardGrid): string[] =>
    items.flatMap((item) =>
      item && putter.putItemFromPosition(item, from.center).isSuccess ? (item.itemId ?? '') : [],
    );

  const dragSomething = (before: string[]): string[] => {
    const [from, to] = [anyCell(), anyCell()];
    if (from.isEmpty || from.item?.isFrozen) return before;
    const what = drag.predictDragResult(from, to);
    seen.add(DragResult[what]);
    const pair = [from.item?.itemId, to.item?.itemId];
    if (what === DragResult.Switch) drag.switchBoardGridItem(from, to);
    if (what === DragResult.Merge || what === DragResult.Universal) {
      const result =
        what === DragResult.Merge
          ? drag.mergeBoardGridWith(from, to, options)
          : drag.universalMergeBoardGridWith(from, to);
      expect(result.isSuccess).toBe(true);
      return [...without(before, ...pair), result.nextItemId ?? ''];
    }
    if (what === DragResult.Boost && drag.boostProduceItem(from, to).isSuccess) return without(before, pair[0]);
    return before;
  };

  const tapSomething = (before: string[]): string[] => {
    const grid = anyCell();
    const what = touch.predictTouchResult(grid);
    seen.add(TouchResult[what]);
    if (what === TouchResult.Select) touch.selectBoardGrid(grid);
    if (what !== TouchResult.Born) return before;
    const id = grid.item?.itemId;
    const result = touch.boardGridItemBorn(grid);
    if (result.unlockBox && grid.item instanceof BoxProduceItem && !data.gameBoard.hasBoxBeingUnlock)
      grid.item.unlock();
    if (result.disappear) grid.clearItem();
    const left = result.disappear ? without(before, id) : before;
    const extras = result.extraItemInfos?.flatMap(({ items }) => items) ?? [];
    return [...left, ...place([result.legacyItem, result.bornItem, ...extras], grid)];
  };

  /** Full boards end the game; the player sells something small. */
  const sellSomething = (before: string[]): string[] => {
    const grid = anyCell();
    if (!data.gameBoard.isFull || grid.isEmpty || grid.item?.isFrozen || grid.isItemProduce) return before;
    const id = grid.item?.itemId;
    grid.clearItem();
    return without(before, id);
  };

  for (let move = 1; move <= MOVES; move++) {
    const before = inventory();
    const turn = random();
    const expected = turn < 0.55 ? dragSomething(before) : turn < 0.95 ? tapSomething(before) : sellSomething(before);
    const after = inventory();
    if (after.join() !== expected.sort().join()) expect({ move, after }).toEqual({ move, after: expected });
    if (move % 1000) continue;
    PlayerManager.instance?.userData.resData.setResourceByType(ResourceType.Power, 100);
    await stage.frames(3, 300);
    const record = data.serialization();
    expect(new BoardData().deserialization(record).serialization()).toEqual(record);
  }
  vi.restoreAllMocks();
  expect(stage.logged('error')).toEqual([]);
  expect([...seen]).toEqual(expect.arrayContaining(['Merge', 'Switch', 'Reset', 'Select', 'Born']));
}, 120_000);
