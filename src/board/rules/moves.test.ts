import { fromBinary, toBinary } from '@bufbuild/protobuf';
import { expect, test, vi } from 'vitest';
import { MergeItemModel } from '#config/generated/models';
import * as pb from '#schema/pb';
import { MainBoardData } from '../data/MainBoardData';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { DragResult, TouchResult } from '../items/ItemDefine';
import { ItemFactory } from '../items/ItemFactory';
import { RulesPlay, seededRandom } from '../testing/RulesPlay';
import { ProcessorsDispatcher } from './processors/ProcessorsDispatcher';

/**
 * Number of random moves. Set the environment variable BOARD_MOVES for a longer test, and BOARD_SEED for other moves.
 */
const MOVES = Number(process.env.BOARD_MOVES ?? 100_000);
const SEED = Number(process.env.BOARD_SEED ?? 7);
const MOVES_PER_GIFT = 100;
/** The test sells a producer only if the board has at least this many that can be moved. */
const MIN_PRODUCERS = 8;

test('adds and removes only the items that the results report, in 100,000 random moves', async () => {
  const random = seededRandom(SEED);
  const play = new RulesPlay();
  vi.spyOn(Math, 'random').mockImplementation(random);
  const { data, drag, puts, touch } = play;
  const seen = new Set<string>();
  const pickRandom = <T>(list: readonly T[]): T => list[Math.floor(random() * list.length)] as T;
  const anyCell = (): GameBoardGrid => pickRandom(play.grids);
  const state = () => JSON.stringify([data.serialization(), play.energy]);

  /**
   * Tries a random move, which the rules often don't allow. Throws an error if a rule refuses the move, but changes the
   * board.
   */
  const tryIllegalMove = (): void => {
    const [a, b] = [anyCell(), anyCell()];
    const before = state();
    const done = pickRandom([
      () => play.mergeOnto(a, b),
      () => play.mergeOnto(a, b, true),
      () => play.boost(a, b),
      () => drag.sliceItemIntoPieces(a, b).isSuccess,
      () => drag.toolHandleItem(a, a).length > 0,
      () => !a.equalTo(touch.currentSelectedBoardGrid) && touch.boardGridItemBorn(a).isSuccess,
      () => Boolean(a.item?.isFrozen) && ProcessorsDispatcher.itemBorn(a.item).isSuccess,
      () => {
        const item = ItemFactory.createItem('10001');
        return data.gameBoard.isFull && item !== undefined && puts.putItemFromBoardGrid(item, a).isSuccess;
      },
    ])();
    if (!done && state() !== before) throw new Error('A rule has refused a move, but changed the board.');
  };

  /** Drops a random item. Half of the drops prefer a cell where the item merges or is used, the others use any cell. */
  const dropSomething = (): DragResult => {
    const from = pickRandom(play.movableGrids);
    const useful = random() < 0.5 && play.grids.find((to) => drag.predictDragResult(from, to) > DragResult.Switch);
    return play.drop(from, useful || anyCell());
  };

  const tapSomething = (): TouchResult => {
    const grid = random() < 0.8 ? pickRandom(play.movableGrids) : anyCell();
    const what = play.tap(grid);
    return what === TouchResult.Select ? play.tap(grid) : what;
  };

  const move = (): string => {
    const turn = random();
    if (turn < 0.02) {
      tryIllegalMove();
      return 'illegal';
    }
    if (turn < 0.5) return DragResult[dropSomething()];
    if (turn < 0.9) return TouchResult[tapSomething()];
    if (!data.gameBoard.isFull) return play.receive() ? 'received' : 'nothing waits';
    const grid = pickRandom(play.movableGrids);
    if (grid.isItemProduce && play.movableGrids.filter(({ isItemProduce }) => isItemProduce).length < MIN_PRODUCERS)
      return 'kept';
    play.sell(grid);
    return 'sale';
  };

  for (let count = 1; count <= MOVES; count++) {
    const kind = move();
    seen.add(kind);
    play.check(`Move ${count} (${kind})`);
    if (count % MOVES_PER_GIFT === 0) play.give(pickRandom(MergeItemModel.modelsArray).id);
    if (count % 100 === 0) play.energy = 100;
    if (count % 1000) continue;
    await play.stage.frames(3, 300);
    const record = data.serialization();
    const bytes = toBinary(pb.UserBoardDataSchema, record);
    const again = new MainBoardData().deserialization(fromBinary(pb.UserBoardDataSchema, bytes));
    expect(again.serialization()).toEqual(record);
  }
  vi.restoreAllMocks();
  expect(play.stage.logTexts('error')).toEqual([]);
  const kinds = ['Merge', 'Switch', 'Reset', 'Universal', 'Boost', 'Process', 'Born', 'CardBox', 'received', 'sale'];
  expect([...seen]).toEqual(expect.arrayContaining(kinds));
}, 900_000);
