/*
 * Checks the rules that butterflies and balloons share, then the frenzy, the naughty balloon, and
 * the butterfly's own rules and view. open() stores the opened event in `game`, and the short
 * helpers read the rules, the record, the marks and the paid points through it, so they only work
 * after open(). The tests put items and marks on known cells, then trigger the rules with a merge,
 * a direct call of collect() or a jump of the clock. withLuck() replaces chance with a fixed
 * value.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { LeaveReason } from '#board/boardMoments';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseItem } from '#board/items/BaseItem';
import { newItem } from '#board/items/newItem';
import { BoardController } from '#board/registry/BoardController';
import type { RulesPlay } from '#board/testing/RulesPlay';
import { PackModel } from '#config/generated/models';
import { type PackName, packs } from '#config/packNumber';
import { changes } from '#engine/changes';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { classByName, type NewClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { TickManager } from '#framework/time/TickManager';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { BalloonController } from '../balloon/BalloonController';
import '../balloon/register';
import { ButterFlyController } from '../butterfly/ButterFlyController';
import { ButterFlyView } from '../butterfly/ButterFlyView';
import '../butterfly/register';
import { MarkKind } from '#board/marks/MarkKind';
import type { CollectingController } from './CollectingController';

/* These tests use the default numbers, because designers can change the numbers in the tables. */

/**
 * Returns the id of the item of this level in the bread line. From level 3 to 9, a mark gives one point more for each
 * level of its item.
 */
const breadId = (level: number) => String(10000 + level);
const TEMPLATE = 'gameassets/-views/board-2/game_board/prefabs/game_board_bf';
const PASSES = { butterFly: 'ButterFlyPassCardViewController', balloon: 'BalloonPassCardViewController' };

type Open<Rules extends CollectingController> = OpenEvent<Rules> & { readonly board: RulesPlay };
let game: Open<CollectingController>;
const rules = () => game.rules;
const record = () => rules().record ?? expect.fail();
const points = () => rules().pass?.passCardValue;
const kindOf = (item: BaseItem | undefined) => rules().markOn(item)?.dataType;
const kindAt = (place: string) => kindOf(game.board.at(place).item);
const kinds = () => game.board.movableGrids.map(({ item }) => kindOf(item)).filter((kind) => kind !== undefined);
/**
 * Collects the names from nested settings. A string is a name, anything else is searched
 * recursively, so `{ energyPerPoint, special: { level, pool, pause } }` gives four names.
 */
const packsIn = (numbers: object): PackName[] =>
  Object.values(numbers).flatMap((value: PackName | object) => (typeof value === 'string' ? value : packsIn(value)));

/**
 * Opens an event with its board and prepares it for a test. `game` is set first, because rules()
 * reads it. Each setting then gets its default number from `packs`, and the pass controller is
 * created so that points() has a value to read.
 */
function open<Rules extends CollectingController>(type: NewClass<Rules>): Open<Rules> {
  const opened = openEvent(type, { board: true, startsRules: true });
  game = opened;
  for (const name of packsIn(rules().numbers)) {
    const [id, usual] = packs[name];
    const row = PackModel.getModelById(id);
    if (row) row.unlockprice = usual;
  }
  game.stage.controller(classByName(PASSES[rules().markName]) as NewClass<BasePassCardViewController>);
  // While `send` is false, the next merge brings a mark for free. Tests that need this state set
  // it back.
  record().send = true;
  return opened;
}

/**
 * Runs act() while Math.random() returns a constant. The real function comes back as soon as act()
 * returns or throws, so act() must make its random choices synchronously.
 */
function withLuck<T>(luck: number, act: () => T): T {
  const dice = vi.spyOn(Math, 'random').mockReturnValue(luck);
  try {
    return act();
  } finally {
    dice.mockRestore();
  }
}

/** Merges two items of this level on the cell "3,3". */
function mergeItems(level: number, luck = 0.999): void {
  // The merge leaves one item of the next level on "3,3", so level 5 makes an item of level 6.
  // With a luck of 0.999, only a chance above 99.9 % succeeds.
  game.board.replaceItems({ '0,0': breadId(level), '3,3': breadId(level) });
  withLuck(luck, () => game.board.drop(game.board.at('0,0'), game.board.at('3,3')));
}

/**
 * Puts a mark straight on an item, without taking points from the pool. An empty cell gets no
 * mark. Special marks count down from 900 seconds.
 */
function putMark(place: string, kind: MarkKind): GameBoardGrid {
  const grid = game.board.at(place);
  if (grid.item) {
    const mark = rules().newMark(kind);
    grid.item.addMark(mark);
    mark.startCounting(kind === MarkKind.Special ? 900 : 0);
  }
  return grid;
}

describe.each([
  // A new balloon takes more points from the pool, because the merge also makes a bubble with a second balloon.
  { name: 'butterflies', type: ButterFlyController, costs: 4 },
  { name: 'balloons', type: BalloonController, costs: 5.32 },
])('$name', ({ type, costs }) => {
  beforeEach(() => {
    open<CollectingController>(type);
  });

  it('cost nothing for the first merge of an event run, then appear at random', () => {
    record().send = false;
    mergeItems(2);
    expect([kindAt('3,3'), record().scorePool]).toEqual([MarkKind.Normal, 50]);
    // An item of level 6 gets a mark with a chance of 12.5 %, if the pool has 50 points.
    mergeItems(5, 0.126);
    expect([kindAt('3,3'), record().scorePool]).toEqual([undefined, 50]);
    mergeItems(5, 0.124);
    // The item of level 6 is worth 4 points, so butterflies leave 46 in the pool. Balloons leave
    // 44.68.
    expect([kindAt('3,3'), record().scorePool]).toEqual([MarkKind.Normal, 50 - costs]);
    // The merged item has level 2, which is too low for a mark even with the lowest luck.
    mergeItems(1, 0);
    expect(kindAt('3,3')).toBe(undefined);
  });

  it('get 0.25 points in their pool for each spent energy', () => {
    // 3 energy × 0.25 = 0.75, added to the 50 points at the start. The fractions are not rounded
    // away between the calls.
    rules().pool.fill(1);
    rules().pool.fill(2);
    expect(record().scorePool).toBe(50.75);
  });

  it('give the points of their items once', () => {
    game.board.replaceItems({ '0,0': breadId(4), '3,3': breadId(4) });
    putMark('0,0', MarkKind.Normal);
    putMark('3,3', MarkKind.Frenzy);
    // Each item of level 4 is worth 2 points, so the two marks pay 2 + 2 = 4. The high luck keeps
    // the merged item from getting a new mark.
    withLuck(0.999, () => game.board.drop(game.board.at('0,0'), game.board.at('3,3')));
    expect([points(), kinds()]).toEqual([4, []]);
  });

  it('include only one special mark at a time, also counting storage, and none soon after the last one', () => {
    record().scorePool = 99;
    mergeItems(5, 0);
    expect(kindAt('3,3')).toBe(MarkKind.Normal);
    record().scorePool = 200;
    mergeItems(5, 0);
    expect(kindAt('3,3')).toBe(MarkKind.Special);
    // Keeps the special item before the next merge replaces it on the board. It goes into storage
    // below.
    const [special] = rules().markedItems;
    mergeItems(5, 0);
    expect(kindAt('3,3')).toBe(MarkKind.Normal);
    // Ends the pause after the last special mark, so that only the stored one can still prevent
    // another.
    record().lastColorTs = 0;
    const [slot = expect.fail()] = game.save.unclaimedData.wareHouseDatas;
    slot.itemData = special?.item;
    mergeItems(5, 0);
    expect(kindAt('3,3')).toBe(MarkKind.Normal);
    slot.itemData = undefined;
    mergeItems(5, 0);
    expect(kindAt('3,3')).toBe(MarkKind.Special);
  });

  it('of the special kind become normal ones when their time is over, and return their extra points', async () => {
    game.board.replaceItems({ '3,3': breadId(6) });
    putMark('3,3', MarkKind.Special);
    // One second more than the countdown of 900. The item is worth 8 points with a special mark
    // and 4 with a normal one, so 4 points return: 50 + 4 = 54.
    TickManager.syncTimestamp(TickManager.timestamp + 901);
    await game.stage.seconds(1.5);
    expect([kindAt('3,3'), record().scorePool]).toEqual([MarkKind.Normal, 54]);
  });

  it('are removed from boards and storage after the event run, also if the player was away', () => {
    game.board.replaceItems({ '3,3': breadId(6), '2,2': breadId(6) });
    putMark('3,3', MarkKind.Special);
    putMark('2,2', MarkKind.Normal);
    const [slot = expect.fail()] = game.save.unclaimedData.wareHouseDatas;
    slot.itemData = newItem(breadId(5));
    slot.itemData?.addMark(rules().newMark(MarkKind.Normal));
    // The clock jumps past the end of the run without any play in between. The next run must then
    // remove the old marks and begin with a fresh record.
    TickManager.syncTimestamp(TickManager.timestamp + 100 * 3600);
    game.begin(2);
    expect([kinds(), kindOf(slot.itemData), record()]).toMatchObject([
      [],
      undefined,
      { activityId: '2', scorePool: 50, send: false, lastBingeTs: 0 },
    ]);
  });
});

describe('a frenzy', () => {
  const board = () => rules().boards()[0] ?? expect.fail();
  // Sets up a running frenzy by hand: twelve items of level 4, enough points, and a start time of
  // now. The start time must be set before updateBoard(), which puts the marks on the items.
  const begin = () => {
    const cells = [0, 1, 2, 3, 4, 5].flatMap((x) => [`${x},0`, `${x},1`]);
    game.board.replaceItems(Object.fromEntries(cells.map((cell) => [cell, breadId(4)])));
    record().scorePool = 100;
    record().lastBingeTs = TickManager.timestamp;
    rules().frenzy.updateBoard(board());
  };

  beforeEach(() => {
    open(BalloonController);
  });

  it('marks all suitable items, and removes the marks that were not collected', async () => {
    begin();
    // The points are taken when the marks appear: 12 × 2 = 24, and 100 − 24 = 76.
    expect([kinds(), record().scorePool]).toEqual([Array(12).fill(MarkKind.Frenzy), 76]);
    withLuck(0.999, () => game.board.drop(game.board.at('0,0'), game.board.at('1,0')));
    expect([points(), kinds().length]).toEqual([4, 10]);
    TickManager.syncTimestamp(TickManager.timestamp + 299);
    await game.stage.seconds(1.5);
    expect(kinds()).toHaveLength(10);
    await game.stage.seconds(3);
    // The 10 marks that are left return 2 points each: 76 + 20 = 96. The 4 points of the merge
    // stay with the pass.
    expect([kinds(), record().scorePool]).toEqual([[], 96]);
  });

  it('waits until the player takes the finger off the screen', async () => {
    begin();
    // The pool is full enough and the last frenzy was three hours ago, so only the finger can
    // delay the next one.
    Object.assign(record(), { scorePool: 1000, lastBingeTs: TickManager.timestamp - 3 * 3600 });
    rules().frenzy.start();
    vi.spyOn(BoardController, 'isTabBoardViewTop').mockReturnValue(true);
    const finger = { id: 1, location: ZERO, screen: ZERO };
    engine.touches.start(finger);
    await game.stage.seconds(3);
    expect(rules().frenzy.isOn).toBe(false);
    engine.touches.end(finger);
    await game.stage.seconds(3);
    expect(rules().frenzy.isOn).toBe(true);
  });

  it('leaves no marks if it ended while the game was closed', () => {
    begin();
    TickManager.syncTimestamp(TickManager.timestamp + 301);
    rules().frenzy.start();
    // Nothing was collected, so all 24 points return: 76 + 24 = 100. start() does this at once, as
    // the test does not wait.
    expect([kinds(), record().scorePool]).toEqual([[], 100]);
  });
});

describe('a naughty balloon', () => {
  let balloons: BalloonController;
  // Reports the item of a cell as gone and returns the result of collect(). The item itself stays
  // in its cell, so the balloon can come back to it later.
  const leave = (place: string, end: LeaveReason) => {
    const grid = game.board.at(place);
    return balloons.collect([{ item: grid.item ?? expect.fail(), grid }], end, BoardType.MAIN);
  };

  beforeEach(() => {
    balloons = open(BalloonController).rules;
    // The items have different levels, to show the choice: the balloon first escapes to level 5,
    // not to level 4 or 10.
    game.board.replaceItems({ '0,0': breadId(6), '3,3': breadId(5), '5,5': breadId(4), '6,6': breadId(10) });
    putMark('0,0', MarkKind.Special);
  });

  it('escapes to another item twice, then is caught and gives double points', () => {
    expect(leave('0,0', LeaveReason.Taken).naughtyOutcome).toBe(game.board.at('3,3'));
    // The item of level 6 pays 4 points, and the new mark on the item of level 5 costs the pool 3:
    // 50 − 3 = 47.
    expect([points(), kindAt('0,0'), kindAt('3,3'), record().scorePool]).toEqual([4, undefined, MarkKind.Special, 47]);
    record().scorePool = 60;
    expect(leave('3,3', LeaveReason.Taken).naughtyOutcome).toBe(game.board.at('0,0'));
    expect([points(), record().runAwayTimes]).toEqual([7, 2]);
    expect(leave('0,0', LeaveReason.Taken)).toEqual({
      swarms: [{ points: 8, isSpecial: true }],
      naughtyOutcome: 'caught',
    });
    // 4 + 3 + 8 = 15 points were paid. The second escape took 4 from the pool and the doubled
    // points took 4 more: 60 − 8 = 52.
    expect([points(), record().runAwayTimes, record().scorePool]).toEqual([15, 0, 52]);
  });

  it('is caught if only the merged item is left on the board', () => {
    game.board.replaceItems({ '0,0': breadId(6), '3,3': breadId(6) });
    putMark('0,0', MarkKind.Special);
    putMark('3,3', MarkKind.Normal);
    const collected = vi.spyOn(balloons, 'collect');
    withLuck(0.999, () => game.board.drop(game.board.at('0,0'), game.board.at('3,3')));
    const swarms = [
      { points: 4, grid: game.board.at('3,3') },
      { points: 8, isSpecial: true },
    ];
    // The normal balloon pays 4 points and the special one 8, together 12. The new item on "3,3"
    // does not become a refuge.
    expect(collected.mock.results[0]?.value).toEqual({ swarms, naughtyOutcome: 'caught' });
    expect([points(), kindAt('3,3')]).toEqual([12, undefined]);
  });

  it.each([
    ['gives the points of a normal one if its item is sold', LeaveReason.Sold, 'sold', 4],
    ['is caught if the pool has too few points', LeaveReason.Processed, 'caught', 8],
  ])('%s', (_, end, naughty, paid) => {
    // One point less than the 50 with which the balloon can escape in the first test.
    record().scorePool = 49;
    expect([leave('0,0', end).naughtyOutcome, points()]).toEqual([naughty, paid]);
  });

  it('gives nothing if it is only the copy in a bubble', () => {
    record().runAwayTimes = 1;
    const item = newItem(breadId(6)) ?? expect.fail();
    item.addMark(balloons.newMark(MarkKind.Special));
    // Without a grid, the item is not on a board. Then only the merge below counts as a catch, and
    // the number of escapes stays the same here.
    expect(balloons.collect([{ item }], LeaveReason.Taken, BoardType.MAIN)).toEqual({ swarms: [] });
    expect([points(), record().runAwayTimes]).toEqual([0, 1]);
    expect(balloons.collect([{ item }], LeaveReason.Merged, BoardType.MAIN).naughtyOutcome).toBe('caught');
  });
});

it('a coloured butterfly costs and gives double points, but nothing if a tool uses up its item', () => {
  const butterflies = open(ButterFlyController).rules;
  record().scorePool = 200;
  mergeItems(5, 0);
  const { item = expect.fail() } = game.board.at('3,3');
  expect([kindOf(item), record().scorePool]).toEqual([MarkKind.Special, 192]);
  // This call pays nothing and also leaves the mark in place, so the same item can still pay 2 × 4
  // = 8 when it is sold.
  butterflies.collect([{ item }], LeaveReason.Processed);
  expect(points()).toBe(0);
  butterflies.collect([{ item }], LeaveReason.Sold);
  expect(points()).toBe(8);
});

it('a butterfly causes no rendering while its wings rest', async () => {
  open(ButterFlyController);
  game.board.replaceItems({ '3,3': breadId(6) });
  const prefab = await game.stage.entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  const view = new ButterFlyView();
  const node = instantiate(prefab ?? expect.fail());
  engine.root.addChild(node);
  view.bindNode(node);
  // A normal mark shows no remaining time, so only the wings can cause changes. The grid must be
  // set before refresh(), which needs it to find the mark.
  view.boardGrid = putMark('3,3', MarkKind.Normal);
  view.refresh();
  const marked = vi.spyOn(changes, 'mark');
  // Returns the names of the nodes that change during this time, each name once. Clearing the spy
  // first keeps earlier changes out of the result.
  const changed = async (seconds: number) => {
    marked.mockClear();
    await game.stage.seconds(seconds);
    return [...new Set(marked.mock.calls.map(([{ name }]) => name))].sort();
  };
  // Both wings beat three times, then rest for at least five seconds.
  expect(await changed(1)).toEqual(['left', 'right']);
  await game.stage.seconds(1);
  expect(await changed(4)).toEqual([]);
});
