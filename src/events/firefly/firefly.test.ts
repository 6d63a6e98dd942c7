/*
 * Plays the event on a board without a screen and checks its rules: lanterns, chances, the point
 * pool, lamps, lit producers and the cleanup at the end. Each test starts with one producer at 0,0
 * and plenty of energy. `produce` taps that producer, `luck` fixes the random number that decides
 * about fireflies, and `data` reads the saved record of the event. Time moves only as far as a
 * test asks through the stage, so results must be awaited.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { CollectItem } from '#board/items/CollectItem';
import { newItem } from '#board/items/newItem';
import { ProduceItem } from '#board/items/ProduceItem';
import { BoardController } from '#board/registry/BoardController';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { RulesPlay } from '#board/testing/RulesPlay';
import { FrameAnimations } from '#board/view/effects/FrameAnimations';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { RecyclePoolManager } from '#framework/assets/RecyclePoolManager';
import { TickManager } from '#framework/time/TickManager';
import { openBoard } from '#hosts/headless/boardStage';
import { Fireflies } from './Fireflies';
import { FireflyController } from './FireflyController';
import { FireflyMatchStatus, LANTERN_ITEM_ID } from './FireflyDefine';
import './register';

const BASKET = '10111';
const LAMP = '10281';
let event: OpenEvent<FireflyController> & { readonly board: RulesPlay };
let fireflies: FireflyController;
const data = () => fireflies.record ?? expect.fail();
const basket = () => event.board.at('0,0');
const count = (id: string) => event.board.grids.filter(({ item }) => item?.itemId === id).length;
const luck = (number: number) => vi.spyOn(Math, 'random').mockReturnValue(number);
/** Taps the producer `times` times. Leaves only the producer, lanterns and lamps on the board. */
const produce = async (times: number) => {
  for (let i = 0; i < times; i++) {
    const { item } = basket();
    // An empty producer is refilled first, so that the number of taps is also the number of
    // productions.
    if (item instanceof ProduceItem && !item.produceCount) item.fillOneRoundStore();
    event.board.tap(basket());
    for (const grid of event.board.grids) {
      // An empty cell counts as a basket here and is skipped. Clearing the other items keeps room
      // on the board for the next production.
      if (![BASKET, LANTERN_ITEM_ID, LAMP].includes(grid.item?.itemId ?? BASKET)) grid.clearItem();
    }
  }
  // Lets the delayed effects of the taps finish before the test reads any results.
  await event.stage.seconds(1);
};
const lantern = () => {
  const item = event.board.grids.find((grid) => grid.item?.itemId === LANTERN_ITEM_ID)?.item;
  return item instanceof CollectItem ? item : expect.fail();
};

beforeEach(() => {
  vi.restoreAllMocks();
  event = openEvent(FireflyController, { board: true, startsRules: true });
  fireflies = event.rules;
  event.board.replaceItems({ '0,0': BASKET });
  event.board.energy = 5000;
  event.board.tap(basket());
  // Far above the highest chance tested below, 41 in 100, so no firefly comes by chance unless a
  // test lowers the number.
  luck(0.99);
});

it('starts with a lantern instead of a produced item, and gives a firefly with the third production', async () => {
  const seen: number[][] = [];
  for (let i = 0; i < 4; i++) {
    await produce(1);
    seen.push([count(LANTERN_ITEM_ID), data().catchCount, lantern().curValue]);
  }
  expect(seen).toEqual([
    [1, 0, 0],
    [1, 0, 0],
    [1, 1, 1],
    [1, 1, 1],
  ]);
});

it.each([
  { pool: 0, draws: 21 },
  { pool: 150, draws: 24 },
  { pool: -100, draws: 19 },
  { pool: 0, draws: 41, isDouble: true },
])(
  'gives a firefly in $draws of 100 productions if the pool has $pool points',
  async ({ pool, draws, isDouble = false }) => {
    vi.spyOn(BoardFuncHelper, 'isDoubleBetEnable').mockReturnValue(isDouble);
    // Marks the first lantern and the fixed firefly of the third production as already given, so
    // that only the random number decides.
    Object.assign(data(), { hadGift: true, hadSendBottle: true });
    const caught = async (draw: number) => {
      // Each production can change the pool and the count, so both are set again before every
      // draw.
      Object.assign(data(), { scorePool: pool, catchCount: 0 });
      // Takes the middle of a percent step. For 21 draws the two numbers are 0.205, which must
      // still give a firefly, and 0.215, which must not.
      luck((draw + 0.5) / 100);
      await produce(1);
      return data().catchCount;
    };
    expect([await caught(draws - 1), await caught(draws)]).toEqual([1, 0]);
  },
);

it('adds a point to the pool for three energy, and removes one for each firefly', async () => {
  await produce(7);
  const { scorePool } = data();
  // Seven taps of one energy complete two points, and the rest counts towards the next one. The
  // firefly of the third production costs no point here.
  expect(scorePool).toBe(60 + 2);
  luck(0);
  await produce(2);
  // Two more taps complete the third point, and both give a firefly because the random number is
  // 0: 62 + 1 - 2 = 61.
  expect(data().scorePool).toBe(scorePool + 1 - 2);
});

it('replaces a full lantern by a lamp, and an empty lamp by a lantern', async () => {
  await produce(1);
  // Leaves room for exactly one more firefly, which the next production delivers.
  lantern().addValue(lantern().targetValue - 1);
  luck(0);
  await produce(1);
  expect([count(LANTERN_ITEM_ID), count(LAMP)]).toEqual([0, 1]);
  const grid = event.board.grids.find(({ item }) => item?.itemId === LAMP) ?? expect.fail();
  // Taps directly instead of using `produce`, which would clear the items from the lamp that are
  // counted below.
  for (let tap = 0; tap < 5; tap++) event.board.tap(grid);
  expect([count(LANTERN_ITEM_ID), count(LAMP)]).toEqual([1, 0]);
  expect(event.board.grids.filter(({ item }) => /^102(15|20|01)$/.test(item?.itemId ?? ''))).toHaveLength(3);
});

it('lights a producer after some minutes, and stops after a while or when it has given its fireflies', async () => {
  vi.spyOn(BoardController, 'isTabBoardViewTop').mockReturnValue(true);
  // The pause after the login is measured from this moment, so the login time has to match the
  // start of the test.
  vi.spyOn(TickManager, 'loginTimestamp', 'get').mockReturnValue(TickManager.timestamp);
  const isLit = () => basket().item?.payload.firefly?.inEvent ?? false;
  const seen: boolean[] = [];
  for (let minute = 0; minute < 10; minute++) {
    await event.stage.seconds(60);
    seen.push(isLit());
  }
  // Index 3 is the check after 240 seconds; the one after 180 seconds must still find the producer
  // dark.
  expect(seen.indexOf(true)).toBe(3);
  // Counts the changes. The first entry has no predecessor and counts as one, so lighting up and
  // going out again makes three.
  expect(seen.filter((lit, i) => lit !== seen[i - 1]).length).toBeGreaterThan(2);
  // The ten minutes may end in a dark phase, so this waits for the next light.
  while (!isLit()) await event.stage.seconds(10);
  Object.assign(data(), { hadGift: true, hadSendBottle: true, catchCount: 0, eventProduceCount: 98 });
  luck(0.5);
  await produce(3);
  expect([data().catchCount, isLit(), basket().item?.payload.hasFirefly]).toEqual([2, false, false]);
});

it('waits until the player lifts the finger before a producer lights up', async () => {
  vi.spyOn(BoardController, 'isTabBoardViewTop').mockReturnValue(true);
  vi.spyOn(TickManager, 'loginTimestamp', 'get').mockReturnValue(TickManager.timestamp);
  const finger = { id: 1, location: ZERO, screen: ZERO };
  engine.touches.start(finger);
  // 250 seconds is longer than the 240 after which the test above finds a lit producer, so only
  // the finger can hold it back.
  await event.stage.seconds(250);
  expect(event.rules.isLit).toBe(false);
  engine.touches.end(finger);
  await event.stage.seconds(3);
  expect(event.rules.isLit).toBe(true);
});

it('removes lanterns and lamps at the end of the event, but keeps the match', async () => {
  await produce(1);
  event.board.at('1,1').item = newItem(LAMP);
  // Puts a lantern among the unclaimed items, so that the cleanup is checked there as well as on
  // the board.
  event.board.give(LANTERN_ITEM_ID);
  Object.assign(data(), { matchStatus: FireflyMatchStatus.WIN, rewardCnt: 1, matchValue: 9 });
  await event.at(49);
  expect([
    count(LANTERN_ITEM_ID),
    count(LAMP),
    event.save.unclaimedData.unclaimedItemData.countOf(LANTERN_ITEM_ID),
  ]).toEqual([0, 0, 0]);
  // The result of the match outlasts the end of the event, but the mark for the first lantern is
  // reset. That is why the next run can give a lantern again.
  expect(data()).toMatchObject({ matchStatus: FireflyMatchStatus.WIN, matchValue: 9, hadSendBottle: false });
  event.begin(2);
  fireflies.activity?.dispathOpenEvent();
  expect(data()).toMatchObject({ matchStatus: FireflyMatchStatus.WAITING, rewardCnt: 0, scorePool: 60 });
  await produce(1);
  expect(count(LANTERN_ITEM_ID)).toBe(1);
});

it('loads no further prefabs if the board is destroyed while the first one is loading', async () => {
  const { board, stage } = await openBoard([], {});
  const layer = board.animationLayer;
  // Not awaited yet: the layer must be destroyed while the first prefab is still loading. The
  // promise has to resolve rather than reject, and the second prefab must never be requested.
  const loading = new Fireflies(layer, new FrameAnimations(layer)).load();
  layer.destroy();
  await stage.frames();
  await expect(loading).resolves.toBeUndefined();
  const pools = stage.entry.getManager(RecyclePoolManager);
  const isThere = (name: string) => pools?.isPrefabLoaded(`remote/-firefly/board/${name}`);
  expect(['firefly_animation', 'firefly_mt_light'].map(isThere)).toEqual([true, false]);
});
