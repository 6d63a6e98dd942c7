/*
 * Tests the board's data and items without a page: saving and loading, producers that refill over
 * time, bubbles, the choice of the current board, and weighted draws. Each test starts with a new
 * stage, small tables, a player and the clock at `NOW`, and creates its items from those tables by
 * ID. Time passes in two ways: stage.frames() lets countdowns run, while
 * TickManager.syncTimestamp() jumps to a moment, as if the game had been closed.
 */
import { create, fromBinary, toBinary } from '@bufbuild/protobuf';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { MainboardModel, MergeItemModel, PackModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import * as pb from '#schema/pb';
import { GameBoardBubble } from './data/GameBoardBubble';
import { MainBoardData } from './data/MainBoardData';
import { BoardSize } from './grid/BoardSizes';
import { BoxProduceItem } from './items/BoxProduceItem';
import { CustomBoxItem } from './items/CustomBoxItem';
import { DisappearProduceItem } from './items/DisappearProduceItem';
import { BoxItemState, BubbleBreakEvent, ItemInitialState, ItemState, ItemType } from './items/ItemDefine';
import { ItemFactory } from './items/ItemFactory';
import { ItemHelper } from './items/ItemHelper';
import { ProduceItem } from './items/ProduceItem';
import { BalloonPayload } from './marks/BalloonPayload';
import { ButterFlyPayload } from './marks/ButterFlyPayload';
import { FireflyPayload } from './marks/FireflyPayload';
import { BoardController } from './registry/BoardController';
import { BoardFuncHelper } from './registry/BoardFuncHelper';
import { WeightRandom } from './rules/WeightRandom';
import './data/UserBoardDataModel';

const NOW = 1_800_000_000;
let stage: Stage;

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  // One refill adds 2, and a full stock holds 2 * 2 = 4. The first refill takes 60 seconds and the
  // second 60 + 30 = 90. The producer tests below rely on these numbers.
  const producer = { outPut: 2, storeNum: 2, cdTime: 60, cdupTime: 30, createData: ['1_10_0'], mergeTarget: '0' };
  fillTable(MergeItemModel, [
    { id: '1', lv: 1, ownchain: '9', mergeTarget: '2' },
    { id: '2', lv: 2, ownchain: '9', mergeTarget: '0' },
    { id: '11', ...producer, isCreator: ItemType.TapProduce, energyUse: 1 },
    { id: '12', ...producer, isCreator: ItemType.DisappearProduce },
    { id: '13', ...producer, isCreator: ItemType.BoxProduce },
    { id: '14', isCreator: ItemType.Activity },
  ]);
  // Two rows leave no item on the board: ID 4, which has type 3, and ID 5, because a board of 63
  // cells has no cell [9, 9]. The other four rows give the item list in the first test.
  fillTable(MainboardModel, [
    { id: '1', grid: [0, 0], item: 1, type: 0 },
    { id: '2', grid: [1, 0], item: 2, type: 2 },
    { id: '3', grid: [2, 0], item: 12, type: 0 },
    { id: '4', grid: [3, 0], item: 1, type: 3 },
    { id: '5', grid: [9, 9], item: 1, type: 0 },
    { id: '6', grid: [4, 0], item: 2, type: 1 },
  ]);
  fillTable(PackModel, []);
  stage.entry.addManager(PlayerManager);
  TickManager.syncTimestamp(NOW);
});

const make = (id: string): ProduceItem => {
  const item = ItemFactory.createItem(id);
  if (!(item instanceof ProduceItem)) throw new Error(`${id} is no producer`);
  return item;
};

const reloaded = (data: MainBoardData): MainBoardData => {
  const bytes = data.serialization();
  const again = new MainBoardData().deserialization(bytes);
  again.gameBoard.initBoardSize(BoardSize, { width: 90, height: 90 }, 1, 15);
  return again;
};

describe('the board', () => {
  test('gets its first items from its table, and is the same after loading', () => {
    const data = new MainBoardData();
    data.initBoardData();
    const { gameBoard } = data;
    expect(gameBoard.boardGrids.length).toBe(63);
    expect(gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? [])).toEqual(['1', '2', '12', '2']);
    expect([gameBoard.validGridCount, gameBoard.hasLockedItems(), gameBoard.hasInvisibleGrid()]).toEqual([
      59,
      true,
      true,
    ]);
    const again = reloaded(data);
    expect(again.serialization()).toEqual(data.serialization());
    expect(again.gameBoard.gridAt({ x: 1, y: 0 })?.item?.state).toBe(ItemState.Sealed);
    expect(again.gameBoard.gridsAround(again.gameBoard.gridAt({ x: 0, y: 0 })).length).toBe(4);
    // Cells are 90 wide with a gap of 1, and start at 15. Cell 1 therefore begins at exactly 106,
    // while 105.5 in the next check lies in the gap after cell 0.
    expect(again.gameBoard.touchTest({ x: 15 + 91, y: 15 })?.vector).toEqual({ x: 1, y: 0 });
    expect(again.gameBoard.touchTest({ x: 15 + 90.5, y: 15 })).toBeUndefined();
  });

  test('keeps all item types and marks in the save', () => {
    // A numeric enum also lists its names as values, so only the numbers are kept. `Activity` is
    // left out because createItem() returns undefined for it, and the loop below would throw.
    const kinds = Object.values(ItemType).filter((type) => typeof type === 'number' && type !== ItemType.Activity);
    const row = { outPut: 3, storeNum: 4, cdTime: 60, mergeTarget: '0' };
    fillTable(
      MergeItemModel,
      kinds.map((type) => ({ ...row, id: `${100 + Number(type)}`, isCreator: Number(type) })),
    );
    const data = new MainBoardData();
    data.gameBoard.initBoardGrids(BoardSize);
    for (const [index, grid] of data.gameBoard.boardGrids.entries()) {
      const item = ItemFactory.createItem(`${100 + Number(kinds[index % kinds.length])}`);
      if (!item) throw new Error(`No item was created for cell ${index}.`);
      grid.item = item;
      item.state = index % 3;
      item.customValue = index;
      // The values depend on the cell and differ between the marks, so one that lands in the wrong
      // field or cell is noticed. Cell 5 gets butterfly type 1 and balloon type 2, both from `NOW`
      // - 5, and a firefly end of `NOW` + 5.
      const marks = { butterFly: new ButterFlyPayload(), balloon: new BalloonPayload(), firefly: new FireflyPayload() };
      Object.assign(marks.butterFly, { type: index % 4, appearTime: NOW - index });
      Object.assign(marks.balloon, { type: (index + 1) % 4, appearTime: NOW - index });
      marks.firefly.eventEndTime = NOW + index;
      Object.assign(item.payload, marks);
      if (item instanceof CustomBoxItem) item.selectedItems = ['101', '102'];
      if (item instanceof BoxProduceItem) item.unlock();
      if (item instanceof ProduceItem) Object.assign(item, { produceCount: 5, recoverTimes: 2, seed: index + 1 });
      if (item instanceof DisappearProduceItem) item.hasRecovered = true;
    }
    // Goes through real protobuf bytes, so a value that the schema can't carry is lost here and
    // the comparison fails.
    const sent = toBinary(pb.UserBoardDataSchema, data.serialization());
    const again = new MainBoardData().deserialization(fromBinary(pb.UserBoardDataSchema, sent));
    // Adds what the saved fields alone don't prove: that loading created the same class, and that
    // the loaded item reads its box state and `hasRecovered` correctly.
    const live = ({ gameBoard }: MainBoardData) =>
      gameBoard.boardGrids.map(({ item }) => ({
        ...item?.serialization(),
        made: item?.constructor,
        boxState: item instanceof BoxProduceItem && item.unlockState,
        gone: item instanceof DisappearProduceItem && item.hasRecovered,
      }));
    expect(live(again)).toEqual(live(data));
    expect([again.gameBoard.isFull, again.gameBoard.validGridCount]).toEqual([true, 0]);
  });

  test('keeps the saved data of an unknown item, but treats its cell as empty', () => {
    // No table row has the ID 777. The record must be written back unchanged, or saving with such
    // a table would delete the player's item.
    const item = create(pb.BoardItemSchema, { id: '777', customValue: 5 });
    const grids = [create(pb.UserBoardGridSchema, { x: 0, y: 0, item })];
    const data = new MainBoardData().deserialization(create(pb.UserBoardDataSchema, { grids }));
    expect(data.gameBoard.validGridCount).toBe(1);
    expect(data.serialization().grids[0]?.item).toEqual(item);
    // This ID does have a row, but createItem() makes nothing for the type `Activity`.
    expect(ItemFactory.createItem('14')).toBeUndefined();
  });
});

describe('producers', () => {
  test('refill more slowly each time, until the stock is full', async () => {
    const item = make('11');
    item.operator.recover();
    const ends: number[] = [];
    for (let round = 0; round < 2; round++) {
      ends.push(item.currentCdTime);
      // The wait has two spare frames: 62 frames of 1.01 seconds last about 62.6 seconds, for a
      // refill of 60. The time is read anew because it grows, and the second refill starts without
      // another call of recover().
      await stage.frames(item.currentCdTime + 2, 1.01);
    }
    expect([ends, item.produceCount, item.produceState]).toEqual([[60, 90], 4, 0]);
  });

  test.each([
    ['shortens the current refill', 5, 0, 5],
    ['completes whole refills, and keeps the remaining time of the current one', 60, 2, 10],
  ])('a speed-up %s', (_what, seconds, store, left) => {
    const item = make('11');
    // Without growth, each refill takes 60 seconds. In the second case 10 seconds are left: a
    // speed-up of 60 ends this refill, which adds 2, and spends the other 50 on the next one, so
    // 60 - 50 = 10 remain.
    if (item.itemConfig) item.itemConfig.cdupTime = 0;
    item.operator.recover();
    item.endCoolTimestamp = NOW + 10;
    item.speedUp(seconds);
    expect([item.produceCount, item.curRoundCdTime]).toEqual([store, left]);
  });

  test('refill for the time that the game was closed, even if they refill only once', () => {
    const item = make('12');
    ItemHelper.handleItemInitialState(item, ItemInitialState.EmptyStore);
    // The refill ends 5 seconds before the game is opened again. It adds 2, and the next one,
    // which takes 90 seconds, has 90 - 5 = 85 left.
    item.endCoolTimestamp = NOW + 60;
    TickManager.syncTimestamp(NOW + 65);
    const again = make('12');
    const record = item.serialization();
    if (record) again.deserialization(record);
    ItemHelper.calculateProduceCount(again);
    expect([again.produceCount, again.produceState, again.curRoundCdTime]).toEqual([2, 1, 85]);
    expect(again instanceof DisappearProduceItem && again.hasRecovered).toBe(true);
  });

  test('refill fast again on a new day, but only once a day', () => {
    const board = PlayerManager.instance?.userData.boardData ?? expect.fail();
    board.boardData.initBoardData();
    const [item, grid] = [make('11'), board.gameBoard.boardGrids[30]];
    if (grid) grid.item = item;
    item.operator.recover();
    item.recoverTimes = 3;
    // The first day calls both methods, and the count goes from 3 to 2, as many refills as fill an
    // empty stock. Another reset by beginDay() on that day would leave 0, as it does on the second
    // day, when it is called alone.
    const rounds = [86_400, 2 * 86_400].map((later) => {
      TickManager.syncTimestamp(NOW + later);
      if (later === 86_400) board.recoverProduceItemStore(NOW);
      board.beginDay();
      return item.recoverTimes;
    });
    expect(rounds).toEqual([2, 0]);
  });

  test('stay unlocked after a restart if they are boxes', () => {
    const box = make('13') as BoxProduceItem;
    box.unlock();
    expect(box.unlockState).toBe(BoxItemState.Unlocking);
    // 150 seconds cover both refills, so the box is unlocked and its stock is full at 4 before it
    // is saved.
    box.speedUp(60 + 90);
    const record = box.serialization();
    const again = make('13') as BoxProduceItem;
    if (record) again.deserialization(record);
    expect([again.unlockState, again.produceCount]).toEqual([BoxItemState.Unlock, 4]);
  });

  test('use twice the energy and stock with a double bet', () => {
    const save = PlayerManager.instance?.userData;
    if (save) save.playerData.level = 10;
    const item = make('11');
    // A new item has no stock, so it is given 4 here. The double bet then takes 2 of them, and 2
    // energy instead of the 1 in `energyUse`.
    item.produceCount = 4;
    const energy = () => save?.resData.getResourceByType(ResourceType.Power) ?? 0;
    BoardFuncHelper.init();
    BoardFuncHelper.toggleDoubleBet();
    const before = energy();
    item.operator.execute({});
    expect([before - energy(), item.produceCount]).toEqual([2, 2]);
    BoardFuncHelper.toggleDoubleBet();
  });
});

describe('replacing the save during the game', () => {
  // Looks the slot up again on each call, because replacing the save can put other objects in it.
  const slotOf = () => {
    const slot = PlayerManager.instance?.userData.unclaimedData.wareHouseDatas[0];
    if (!slot) throw new Error('The warehouse has no slots.');
    return slot;
  };

  test('continues the refills of producers in the warehouse', async () => {
    const box = make('13') as BoxProduceItem;
    box.unlock();
    slotOf().itemData = box;
    const part = PlayerManager.instance?.userData.unclaimedData;
    // Loading the part from its own record creates a new item in the slot. After 101 seconds the
    // new item has finished its first refill of 60 seconds, and the old one must have stopped at
    // 0.
    part?.override(part.serialization());
    await stage.frames(100, 1.01);
    expect(slotOf().itemData).not.toBe(box);
    expect([(slotOf().itemData as BoxProduceItem).produceCount, box.produceCount]).toEqual([2, 0]);
  });

  test('stops the countdowns of the old save', async () => {
    const save = PlayerManager.instance?.userData;
    const items = [make('11'), make('11')] as const;
    save?.boardData?.boardData.initBoardData();
    const grid = save?.boardData?.gameBoard.boardGrids[30];
    if (grid) [grid.item, slotOf().itemData] = items;
    for (const item of items) item.operator.recover();
    save?.clearData();
    // 101 seconds would be enough for the first refill, so two zeros show that both countdowns
    // have ended, on the board and in the warehouse.
    await stage.frames(100, 1.01);
    expect(items.map(({ produceCount }) => produceCount)).toEqual([0, 0]);
  });
});

describe('bubbles', () => {
  const broken: unknown[] = [];

  beforeEach(() => {
    // The listener keeps a reference to this array, so it is emptied and not replaced.
    broken.length = 0;
    EventManager.instance?.addListener(BubbleBreakEvent, (news) => broken.push(news), broken);
  });

  test('keep their remaining time during a pause', async () => {
    const bubble = new GameBoardBubble(ItemFactory.createItem('2'));
    bubble.countdown();
    // A second call must not make the countdown run faster, or the bubble would burst too early
    // for the checks below.
    bubble.countdown();
    await stage.frames(70, 1.01);
    bubble.pause();
    await stage.frames(100, 1.01);
    expect(broken).toEqual([]);
    bubble.resume();
    // The bubble ran for 70.7 seconds before the pause, and these 40.4 make about 111, which is
    // not enough. The 15 frames after that make it burst at the latest at about 126. If the pause
    // counted, it would have burst during the pause.
    await stage.frames(40, 1.01);
    expect(broken).toEqual([]);
    await stage.frames(15, 1.01);
    expect(broken).toEqual([{ id: bubble.id, itemId: '10215' }]);
  });

  test("can't be resumed after they have burst", async () => {
    const bubble = new GameBoardBubble(ItemFactory.createItem('2'));
    bubble.countdown();
    bubble.pause();
    // unlock() bursts the bubble, which sends the one expected message. A second message would
    // mean that resume() had started the countdown again.
    bubble.unlock();
    bubble.resume();
    await stage.frames(200, 1.01);
    expect(broken).toHaveLength(1);
  });
});

test('uses the energy of the board that was opened last', () => {
  const state = () => [BoardController.curBoardType, BoardFuncHelper.powerType];
  BoardController.enterBoard(BoardType.MAIN);
  BoardController.enterBoard(BoardType.CHEF);
  BoardController.enterBoard(BoardType.AUTUMN);
  // Leaving a board brings back the one that was entered before it, as on a stack, and the energy
  // type changes with it.
  BoardController.exitBoard(BoardType.AUTUMN);
  expect(state()).toEqual([BoardType.CHEF, ResourceType.ChefPower]);
  BoardController.exitBoard(BoardType.CHEF);
  expect(state()).toEqual([BoardType.MAIN, ResourceType.Power]);
  BoardController.exitBoard(BoardType.MAIN);
  expect(BoardController.inBoard()).toBe(false);
});

describe('draws', () => {
  afterEach(() => {
    // Otherwise Math.random() would keep returning the last mocked number in later tests.
    vi.restoreAllMocks();
  });

  /**
   * Draws once for each possible random number. Returns the drawn ids as one text, with "-" for each draw without a
   * result.
   */
  const outcomes = (
    weights: readonly number[],
    total: number,
    how: (random: WeightRandom) => { id: unknown } | undefined,
  ) =>
    Array.from({ length: total + 1 }, (_, drawn) => {
      // Takes the middle of each of the `total + 1` equal parts of the range, so rounding can't
      // move a draw to the next part. For a total of 2, the numbers are 1/6, 1/2 and 5/6.
      vi.spyOn(Math, 'random').mockReturnValue((drawn + 0.5) / (total + 1));
      const random = new WeightRandom();
      for (const [index, weight] of weights.entries()) random.addItem('abc'[index], weight);
      return how(random)?.id ?? '-';
    }).join('');

  // A draw is a whole number from 0 to the sum of the weights, both included, and an entry wins up
  // to the sum reached with it. Weights 2, 0 and 3 reach 2, 2 and 5: 0 to 2 give "a", 3 to 5 give
  // "c", and "b" never wins.
  test.each([
    [[1, 1], 'aab'],
    [[0, 5], 'abbbbb'],
    [[2, 0, 3], 'aaaccc'],
  ])('weights %j give the first entry one chance more than its weight', (weights, drawn) => {
    expect(outcomes(weights, drawn.length - 1, (random) => random.next())).toBe(drawn);
  });

  test('draw nothing for the remaining part of a fixed total', () => {
    // The weights reach 2 and 3, so 0 to 2 give "a", 3 gives "b", and 4 to 6 lie past the last
    // entry.
    expect(outcomes([2, 1], 6, (random) => random.fixRateNext(6))).toBe('aaab---');
  });

  test('repeat for the same seed, and match the weights over many seeds', () => {
    const draw = (seed: number) => {
      const random = new WeightRandom(seed);
      random.addItem('a', 20);
      random.addItem('b', 79);
      return random.next()?.id;
    };
    expect(draw(5)).toBe(draw(5));
    const drawn = Array.from({ length: 10_000 }, (_, seed) => draw(seed + 1));
    // The weights add up to 99, which makes 100 equal chances, and "a" has 20 + 1 of them. The
    // seeds are the same in each run, so the share doesn't vary between runs. Its standard
    // deviation for 10,000 random draws would be about 0.004, well within the tolerance.
    expect(Math.abs(drawn.filter((id) => id === 'a').length / drawn.length - 0.21)).toBeLessThan(0.015);
  });
});
