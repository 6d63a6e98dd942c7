/*
 * Tests productions, extra drops and merges through the real dispatchers and rules, on a board
 * that `RulesPlay` sets up. Two small managers replace the tutorial and the orders, and their
 * static fields let a test change the answers. `Math.random` returns `randomValue`, so a test
 * decides whether chances succeed. Rows added to the item table stay there after a test, while the
 * board, the random value and the managers' fields are reset before each one.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { MergeItemModel } from '#config/generated/models';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { canEventTakeResource } from '../boardMoments';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { BoxProduceItem } from '../items/BoxProduceItem';
import { BornActionResult, DragResult, ItemType } from '../items/ItemDefine';
import { newItem } from '../items/newItem';
import { BoardFuncHelper } from '../registry/BoardFuncHelper';
import { RulesPlay } from '../testing/RulesPlay';
import { BoardExtraBornController } from './BoardExtraBornController';
import type { BornResult } from './BornResult';
import { ProcessorsDispatcher } from './processors/ProcessorsDispatcher';

/**
 * `UNKNOWN` must stay an id without a row in the item table, because the double bet cases need an
 * item that cannot be created.
 */
const [BREAD, BASKET, BOX, STAR, UNKNOWN] = ['10001', '10111', '10229', '10225', '404'] as const;

/**
 * `offerBubble` gives up at once if `isGuideLevelSatisfied` is true, so false keeps bubbles
 * possible. A false `isCheckerSatisfied` stops the tutorial item from forcing one.
 */
@registerClass('GuideManager')
class Guides extends BaseManager {
  static isTutorialRunning = false;
  isExecuting = () => Guides.isTutorialRunning;
  isGuideLevelSatisfied = () => false;
  isCheckerSatisfied = () => false;
}

@registerClass('TaskManager')
class Orders extends BaseManager {
  static neededItemIds: readonly string[] = [];
  getAllNeedItemIds = () => Orders.neededItemIds;
}

let play: RulesPlay;
/**
 * A value near 1 makes chance checks such as `Math.random() >= chance / 100` turn the offer down,
 * while 0 lets any positive chance succeed.
 */
let randomValue = 0.999;

beforeEach(() => {
  vi.spyOn(Math, 'random').mockImplementation(() => randomValue);
  play = new RulesPlay();
  Entry.instance?.addManager(Guides);
  Entry.instance?.addManager(Orders);
  for (const grid of play.grids) grid.clearItem();
  randomValue = 0.999;
  Guides.isTutorialRunning = false;
  Orders.neededItemIds = [];
});

afterEach(() => {
  // The toggle flips the state, so calling it without this check would switch the double bet on
  // for the next test.
  if (BoardFuncHelper.isDoubleBetEnable()) BoardFuncHelper.toggleDoubleBet();
  vi.restoreAllMocks();
});

/** Adds an item that the game's tables don't have. */
function addItemRow(id: string, fields: Partial<MergeItemModel>): string {
  // `fields` comes last so that it can override the defaults, which describe an item of level 1
  // that is alone in its line.
  const row = Object.assign(new MergeItemModel(), { id, lv: 1, ownchain: id, mergeTarget: '0', ...fields });
  MergeItemModel.modelsMap.set(id, row);
  return id;
}

function putItem(index: number, id: string): GameBoardGrid {
  const grid = play.grids[index];
  if (!grid) throw new Error(`There is no cell ${index}.`);
  grid.item = newItem(id);
  return grid;
}

const produce = (grid: GameBoardGrid): BornResult => ProcessorsDispatcher.itemBorn(grid.item).setBornGrid(grid);

function enableDoubleBet(): void {
  play.save.playerData.level = 10;
  BoardFuncHelper.init();
  BoardFuncHelper.toggleDoubleBet();
}

/**
 * The only entry in `createData` is `drop`, so the draw gives it whatever the seed is. `energyUse`
 * must not be 0, because `born` would then return before the double bet and the extra items.
 */
const addProducerRow = (drop: string, fields: Partial<MergeItemModel> = {}): string =>
  addItemRow('900', {
    isCreator: ItemType.TapProduce,
    createData: [`${drop}_100_0`],
    energyUse: 1,
    outPut: 5,
    storeNum: 1,
    cdTime: 60,
    mergeState: 1,
    ...fields,
  });

describe('a production', () => {
  test('unlocks a box, which then gives all its items and disappears', () => {
    const [box, twin] = [putItem(0, BOX), putItem(1, BOX)];
    expect(play.drag.predictDragResult(twin, box)).toBe(DragResult.Merge);
    expect(produce(box).unlockBox).toBe(true);
    // The first production only reports `unlockBox`, so the test starts the unlocking itself.
    if (box.item instanceof BoxProduceItem) box.item.unlock();
    expect(produce(box).actionResult).toBe(BornActionResult.BoxIsUnlocking);
    if (box.item instanceof BoxProduceItem) box.item.speedUp(3600);
    const results = Array.from({ length: 6 }, () => produce(box));
    // An entry is true only if the production gives an item and also ends the box, which must
    // happen at the sixth production and not before.
    expect(results.map(({ bornItem, disappear }) => Boolean(bornItem?.itemId) && disappear)).toEqual([
      ...Array(5).fill(false),
      true,
    ]);
    // The same drag was a merge while the box was untouched.
    expect(play.drag.predictDragResult(twin, box)).toBe(DragResult.Switch);
  });

  test('leaves another item when the producer disappears', () => {
    // With an `outPut` of 1, the first production is also the last, so one result holds both the
    // product and the item left behind.
    const id = addProducerRow(BREAD, { isCreator: ItemType.LegacyDisappearProduce, outPut: 1, vanishMatrix: STAR });
    const { disappear, bornItem, legacyItem } = produce(putItem(0, id));
    expect([disappear, bornItem?.itemId, legacyItem?.itemId]).toEqual([true, BREAD, STAR]);
  });

  test('turns a producer that grows into its next form', () => {
    addItemRow('901', { isCreator: ItemType.LevelUpProduce, lv: 2 });
    const grid = putItem(0, addProducerRow(BREAD, { isCreator: ItemType.LevelUpProduce, vanishMatrix: '901' }));
    const result = produce(grid);
    expect([result.updateGrid, result.bornItem?.itemId, grid.item?.itemId]).toEqual([true, BREAD, '901']);
  });

  // The rose is one of the resources that `ResourceItemProcessor` asks events about. It tells an
  // undefined answer, meaning that no event replied, from a plain false.
  test.each([
    ['tells the player that the event is over if it is missing', undefined, BornActionResult.ActivityOffline],
    ['shows no message of its own if the event refuses', false, BornActionResult.Failure],
    ['hands it over if the event accepts it', true, BornActionResult.Success],
  ])('of an event resource: %s', (_what, answer, result) => {
    canEventTakeResource.attach('test', () => answer);
    const rose = addItemRow('904', { isCreator: ItemType.Resource, useRestype: ResourceType.Rose, useResnum: 1 });
    expect(produce(putItem(0, rose)).actionResult).toBe(result);
    // The handler is attached to a shared object and would go on answering in later tests.
    canEventTakeResource.detach('test');
  });

  // Bread becomes 10002 for 2 energy. The star and `odd` have no next item that can be created, so
  // `born` excludes them from the double bet and they cost 1. The unknown product never enters the
  // draw, so `born` fails before `onBorn` can take energy.
  test.each([
    ['gives the next item and takes twice the energy', BREAD, '10002', 2],
    ['gives the highest item of a line for normal energy', STAR, STAR, 1],
    ['gives an item whose next one is unknown for normal energy', 'odd', 'odd', 1],
    ['takes no energy if the product is unknown', UNKNOWN, undefined, 0],
  ])('with a double bet %s', (_what, drop, given, cost) => {
    enableDoubleBet();
    addItemRow('odd', { mergeTarget: UNKNOWN });
    const grid = putItem(0, addProducerRow(drop));
    play.energy = 50;
    // The array is evaluated from left to right, so the energy is read after the production.
    expect([produce(grid).bornItem?.itemId, 50 - play.energy]).toEqual([given, cost]);
  });
});

describe('extra drops', () => {
  /** Returns the extra items of `count` productions as "<number of the production>:<item id>". */
  const extras = (count: number): string[] => {
    const grid = putItem(0, BASKET);
    return Array.from({ length: count }, (_, index) => {
      // Refilling the energy each time keeps a shortage from making a production fail, which would
      // shift the numbers.
      play.energy = 100;
      const ids = (produce(grid).extraItemInfos ?? []).flatMap(({ items }) => items.map(({ itemId }) => itemId));
      return ids.map((id) => `${index + 1}:${id}`);
    }).flat();
  };

  beforeEach(() => {
    randomValue = 0;
    play.save.playerData.level = 3;
    Entry.getController(BoardExtraBornController)?.clearAll();
  });

  test('come after a number of productions, without failed ones', () => {
    play.energy = 0;
    const empty = putItem(1, BASKET);
    // Thirty failures are more than the 20 productions that a drop needs, so counting them would
    // make the first drop below come too early.
    for (let tap = 0; tap < 30; tap++) expect(produce(empty).isSuccess).toBe(false);
    expect(extras(41)).toEqual(['20:10215', '40:10215']);
  });

  test('come twice as early with a double bet, and keep their count after a restart', () => {
    expect(extras(21)).toEqual(['20:10215']);
    const drops = Entry.getController(BoardExtraBornController);
    // Saving and then running `onInit` again plays the part of a restart.
    drops?.saveExtraBornData();
    drops?.onInit();
    enableDoubleBet();
    // `enableDoubleBet` raised the level to 10, so it goes back to the 3 used for the first drops.
    play.save.playerData.level = 3;
    expect(extras(11)).toEqual(['10:10215']);
  });
});

describe('a merge', () => {
  // Each call puts new items into cells 0 and 1, so several merges in one test don't depend on
  // what the previous one left there.
  const merge = (id: string) =>
    play.drag.mergeBoardGridWith(putItem(0, id), putItem(1, id), { isAutoMerge: false, autoMergeStep: 0 });

  test('gives no star and no bubble during a tutorial', () => {
    randomValue = 0;
    expect([merge('10007').hasGiftStar, merge('10007').hasBubble]).toEqual([true, true]);
    Guides.isTutorialRunning = true;
    expect([merge('10007').hasGiftStar, merge('10007').hasBubble]).toEqual([false, false]);
  });

  test('can create its new item twice if `isBlastEnable` is true', () => {
    const blast = () => {
      const options = { isAutoMerge: true, autoMergeStep: 9 };
      return play.drag.mergeBoardGridWith(putItem(0, BREAD), putItem(1, BREAD), options).blastItemId;
    };
    randomValue = 0;
    expect(blast()).toBeUndefined();
    Object.assign(BoardFuncHelper, { isBlastEnable: true });
    const brought = blast();
    randomValue = 0.999;
    // `brought` was taken while the random value was 0. The second call runs at 0.999, where the
    // chance fails although blasts are enabled.
    expect([brought, blast()]).toEqual(['10002', undefined]);
    Object.assign(BoardFuncHelper, { isBlastEnable: false });
  });

  test('always offers a bubble if `mustMergeBubble` is true', () => {
    expect(merge('10007').hasBubble).toBe(false);
    BoardFuncHelper.mustMergeBubble = true;
    expect(merge('10007').hasBubble).toBe(true);
    BoardFuncHelper.mustMergeBubble = false;
  });

  test('offers an item that an order needs and the board lacks, but not the same one twice in a row', () => {
    // A `bubbleProb` of 5 is just enough for `drawSmartItem`, which drops candidates below
    // `MIN_SMART_CHANCE`.
    addItemRow('902', { lv: 5, bubbleProb: 5, bubbleItems: BREAD });
    addItemRow('903', { lv: 5, bubbleProb: 5, bubbleItems: BREAD });
    Orders.neededItemIds = ['902', '903'];
    randomValue = 0;
    const offered = Array.from({ length: 3 }, () => merge(BREAD));
    // After 902 is offered, `lastSmartBubbleId` rules it out and leaves 903, whose offer makes 902
    // possible again.
    expect(offered.map(({ smart, bubbleItemId }) => smart && bubbleItemId)).toEqual(['902', '903', '902']);
    // Cells 5 and 6 are not overwritten by `merge`. With both needed items on the board, no
    // candidate remains.
    putItem(5, '902');
    putItem(6, '903');
    expect(merge(BREAD).smart).toBe(false);
  });
});
