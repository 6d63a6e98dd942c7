/*
 * Checks the gem mine in two layers: first the rules, by direct calls to the controller, and then
 * the page, by simulated touches and simulated time. Every test starts with a newly opened event
 * whose maps are already loaded. Many tests write directly to the saved data to reach a state
 * quickly, and then compare that data, the resources or the visible nodes.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { newItem } from '#board/items/newItem';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { BornResult } from '#board/rules/BornResult';
import { GameStoneLevelModel, GameStoneModel } from '#config/generated/models';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { Touch, TouchEvent } from '#engine/Touches';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { PrefUtils } from '#framework/host/PrefUtils';
import '#framework/views/ViewAnimators';
import { GameStoneController } from './GameStoneController';
import './GameStoneView';
import { GameStoneViewController } from './GameStoneViewController';

let event: OpenEvent<GameStoneController>;
let mine: GameStoneController;
/**
 * The data is read again on each call, so a test does not keep an object from an earlier event.
 */
const data = () => mine.gameData ?? expect.fail();
const amount = (type: ResourceType) => event.save.resData.getResourceByType(type);
/**
 * Breaks the blocks in order and returns only the result of the last one. An empty list gives
 * undefined.
 */
const breakAll = (blocks: readonly number[]) => blocks.map((block) => mine.chiselCake(false, block)).at(-1);

beforeEach(async () => {
  event = openEvent(GameStoneController);
  mine = event.rules;
  // The maps have to be there before the tests start, because `getCurLevelData` is called without
  // waiting.
  await mine.loadLevelJson();
});

describe('pickaxes', () => {
  const BASKET = '10111';
  const produce = (id: string, gives = '10001') => {
    const result = BornResult.success.setBornItem(newItem(gives));
    result.producerId = id;
    mine.addPickaxeScore(result, ZERO);
  };

  it('are given for energy spent on the main board, and the remaining energy is kept', () => {
    // Starts two points below a pickaxe. The first production adds 1 and gives nothing yet. With
    // the doubled bet the next one adds 2, which is one point more than needed, so a pickaxe is
    // granted and 1 point is kept.
    data().pickaxeScore = mine.maxPickaxeScore - 2;
    produce(BASKET);
    expect([data().pickaxeScore, mine.pickaxes]).toEqual([mine.maxPickaxeScore - 1, 5]);
    PrefUtils.setBool(BoardFuncHelper.doubleBetPrefKeyFrom(), true);
    produce(BASKET);
    expect([data().pickaxeScore, mine.pickaxes]).toEqual([1, 6]);
  });

  it('are given while a player taps a producer', async () => {
    await import('./register');
    // This test uses the board and the rules of its own event, not those from `beforeEach`.
    const { board, rules } = openEvent(GameStoneController, { board: true });
    board.replaceItems({ '3,4': BASKET });
    board.energy = 20;
    // The first tap only selects the producer.
    for (let tap = 0; tap <= 12; tap++) board.tap(board.at('3,4'));
    // Of the 13 taps, 12 produce and cost one energy each: 20 - 12 = 8. Together they earn one
    // pickaxe on top of the initial five.
    expect([board.energy, rules.pickaxes]).toEqual([8, 6]);
  });

  it.each([
    ['a producer that costs no energy', () => produce('10226')],
    ['a producer that is on no board', () => produce('7')],
    ['a production without an item', () => mine.addPickaxeScore(BornResult.success, ZERO)],
    [
      'a player below the level',
      () => {
        event.save.playerData.level = 9;
        produce(BASKET);
      },
    ],
  ])('are not given for %s', (_, act) => {
    act();
    // The score starts at 0, so any point that was wrongly added would show here.
    expect(data().pickaxeScore).toBe(0);
  });
});

describe('a map', () => {
  it('frees a gem when its last block breaks, and gives its reward once when all gems are free', () => {
    const { stones } = mine.getCurLevelData() ?? expect.fail();
    const [first, last] = [stones[0] ?? expect.fail(), stones.at(-1) ?? expect.fail()];
    // The reward is read before the map is finished, because `finishMap` moves the data on to
    // level 2.
    const reward = mine.getCurReward();
    // Both amounts are read before the first block breaks. The exact difference of one pickaxe
    // afterwards therefore also shows that `chiselCake` itself does not use up pickaxes.
    const before = [amount(ResourceType.Power), amount(ResourceType.Pickaxe)];
    // All blocks of the gem except one are broken first, so the gem must still count as covered.
    // The next call breaks the one that is left.
    expect(breakAll(first.occupy.slice(1))).toEqual({ finishLevel: false, finishStone: false, stoneId: '' });
    expect(breakAll(first.occupy.slice(0, 1))).toEqual({ finishLevel: false, finishStone: true, stoneId: first.id });
    // Freeing the first and the last gem completes the map, so this test depends on a map without
    // a third gem.
    expect(breakAll(last.occupy)).toEqual({ finishLevel: true, finishStone: true, stoneId: last.id });
    expect(mine.finishMap()).toEqual(reward);
    expect([amount(ResourceType.Power), amount(ResourceType.Pickaxe)]).toEqual([
      (before[0] ?? 0) + 10,
      (before[1] ?? 0) + 1,
    ]);
    expect(data()).toMatchObject({ level: 2, damagedBlocks: [], finishStones: [], stoneCount: stones.length });
    expect(mine.chiselCake(true).finishLevel).toBe(false);
  });

  it('is drawn from the maps of its level, but not twice in a row', () => {
    // The lists are copied before the draws, so the last check notices if drawing a map changes
    // the table itself.
    const rows = GameStoneLevelModel.modelsArray.map(({ levels }) => [...levels]);
    // With a random value of 0 the result of each draw is fixed. Level 1 gives '1' and, because
    // that was the last map, then '2'. Level 99 still gets a map, and it differs from the '11'
    // drawn before it.
    vi.spyOn(Math, 'random').mockReturnValue(0);
    const drawn = [1, 1, 2, 2, 6, 99].map((level) => {
      // `clearMap` forces a new draw but has to keep `lastLevel`, otherwise the second draw for
      // level 1 would give '1' again.
      data().clearMap();
      data().level = level;
      mine.getCurLevelData();
      return data().lastLevel;
    });
    vi.restoreAllMocks();
    expect(drawn).toEqual(['1', '2', '3', '4', '11', '12']);
    expect(GameStoneLevelModel.modelsArray.map(({ levels }) => levels)).toEqual(rows);
  });

  it('is replaced if its table row or its file is missing', () => {
    // The saved map has no row in the table, so another one is drawn. The broken blocks and freed
    // gems belonged to the old map and must not carry over.
    Object.assign(data(), { curModelId: '7', damagedBlocks: [1, 2], finishStones: ['r'] });
    expect(mine.getCurLevelData()).toBeDefined();
    expect(data()).toMatchObject({ damagedBlocks: [], finishStones: [] });
    // Map 9 is put aside before the maps are cleared. Without any map the result is undefined and
    // no id is saved. Once map 9 is back as the only loaded map, it is used regardless of the
    // level.
    const ninth = mine.levelDatas.get(9) ?? expect.fail();
    mine.levelDatas.clear();
    data().clearMap();
    expect([mine.getCurLevelData(), data().curModelId]).toEqual([undefined, '']);
    mine.levelDatas.set(9, ninth);
    expect([mine.getCurLevelData(), data().lastLevel]).toEqual([ninth, '9']);
  });
});

describe('an event run', () => {
  it('starts at the first level with five pickaxes, once', () => {
    Object.assign(data(), { level: 4, pickaxeScore: 3, stoneCount: 9 });
    event.save.resData.addResource(ResourceType.Pickaxe, 30);
    // Beginning the same run again changes nothing, so the 5 + 30 pickaxes remain. A new run
    // resets the level and the score and sets the pickaxes to 5 instead of adding 5, but the count
    // of gems stays.
    event.begin(1);
    expect([data().level, mine.pickaxes]).toEqual([4, 35]);
    event.begin(2);
    expect([data().level, data().pickaxeScore, data().stoneCount, mine.pickaxes]).toEqual([1, 0, 9, 5]);
  });

  it('shows the last page to players who have completed a map', async () => {
    // At this time the event can no longer be played. The last page is due only if the level is
    // above 1 and the saved id matches the event.
    await event.at(49);
    expect([mine.isButtonShow(), mine.isPlayable, mine.needSettle()]).toEqual([false, false, false]);
    data().level = 2;
    expect(mine.needSettle()).toBe(true);
    data().activityId = '0';
    expect(mine.needSettle()).toBe(false);
    // The matching id is restored, so that the last check fails only because of the later time.
    data().activityId = '1';
    await event.at(73);
    expect(mine.needSettle()).toBe(false);
  });
});

describe('the page', () => {
  const FOLDER = 'remote/-activity/-gamestone/main';
  let page: GameStoneViewController;

  beforeEach(() => {
    page = event.stage.controller(GameStoneViewController);
    page.gameStart();
    // Together with the five pickaxes of the new run, each page test starts with 35.
    event.save.resData.addResource(ResourceType.Pickaxe, 30);
  });

  /** True if a mask blocks touches on the whole screen. */
  const isMasked = () => engine.root.find('mask')?.activeInHierarchy ?? false;
  const open = async () => {
    page.showView(1);
    // Three seconds are enough for the page to open and for the blocks to finish their 1.5 seconds
    // of jumping.
    await event.stage.seconds(3);
  };
  const hit = async (...blocks: readonly number[]) => {
    // The children can be addressed by cell index, because `GemMapView` adds a node for every
    // cell, even one without ice. The click goes directly to the icon, so it does not test whether
    // a mask would stop a real touch.
    const cakes = page.getView()?.getNodeWithName('ice_layout')?.children ?? [];
    for (const block of blocks) {
      cakes[block]?.child('icon')?.emit('click');
      await event.stage.seconds(0.1);
    }
  };
  const covered = () => mine.getCurLevelData()?.stones.map(({ occupy }) => occupy) ?? [];

  it('breaks a block for a pickaxe, and goes from map to map', async () => {
    await open();
    const [first = [], ...others] = covered();
    await hit(...first);
    expect(mine.pickaxes).toBe(35 - first.length);
    // These hits come during the animation of the first gem, so they must not free a second one.
    // After the wait the same blocks are hit again.
    await hit(...others.flat());
    expect(data().finishStones).toHaveLength(1);
    await event.stage.seconds(8);
    await hit(...others.flat());
    // The save is already at level 2 when the last gem becomes free, while the page still shows
    // level 1 until the animation has ended.
    expect([data().level, page.getView()?.getNodeWithName('level_label')?.getComponent(Label)?.text]).toEqual([2, '1']);
    await event.stage.seconds(12);
    expect(page.getView()?.getNodeWithName('level_label')?.getComponent(Label)?.text).toBe('2');
    page.showView(0);
    await hit(0);
    // Only the block that was just hit is damaged, so nothing from the previous map has been
    // carried over.
    expect(data().damagedBlocks).toEqual([0]);
  });

  it('accepts a touch while the blocks of a new map are still jumping', async () => {
    page.showView(1);
    await event.stage.seconds(0.8);
    const cakes = page.getView()?.getNodeWithName('ice_layout')?.children ?? [];
    // A cell may have no ice, so the first active block is looked up. This is a real tap at a
    // screen position, which a blocking mask would catch.
    event.stage.tap(cakes.find(({ active }) => active)?.worldPosition);
    expect(data().damagedBlocks).toHaveLength(1);
  });

  it('shows the next map immediately if the player skips the animation of the last gem', async () => {
    await open();
    const [first = [], ...others] = covered();
    await hit(...first);
    await event.stage.seconds(8);
    const tap = () => event.stage.tap({ x: 375, y: 700 });
    const level = () => page.getView()?.getNodeWithName('level_label')?.getComponent(Label)?.text;
    // A touch before the last hit must not be remembered as a wish to skip the animation that
    // follows.
    tap();
    await hit(...others.flat());
    // Touches directly after the last hit do not skip the animation.
    for (let taps = 0; taps < 3; taps++) {
      tap();
      await event.stage.seconds(0.3);
    }
    expect(level()).toBe('1');
    // The tap comes about 2.5 seconds after the last hit. The full flight in `flyToCrown` takes
    // 3.93 seconds, so a new level only 0.2 seconds later can result only from the skip.
    await event.stage.seconds(1.5);
    tap();
    await event.stage.seconds(0.2);
    expect(level()).toBe('2');
    await event.stage.seconds(4);
    const cakes = page.getView()?.getNodeWithName('ice_layout')?.children ?? [];
    // The new map must be complete, which shows that the tap used for skipping did not also break
    // a block.
    expect(cakes.filter(({ active }) => active)).toHaveLength(
      mine.getCurLevelData()?.ground.data.filter((cell) => cell === 1).length ?? -1,
    );
  });

  it('breaks a block that was touched during the animation of a gem when the animation has ended', async () => {
    await open();
    const [first = []] = covered();
    const cakes = page.getView()?.getNodeWithName('ice_layout')?.children ?? [];
    // The block must be unbroken and must not cover the first gem, otherwise the hits before the
    // animation would already remove it.
    const [other = expect.fail()] = cakes.filter((cake, i) => cake.active && !first.includes(i));
    await hit(...first);
    const location = other.worldPosition;
    // Two fingers touch the same block during the animation. Nothing happens at first, and
    // afterwards the block costs one pickaxe, not two.
    for (const finger of [1, 2]) engine.touches.screen.emit(TouchEvent.Start, new Touch(finger, location, location));
    expect([other.active, mine.pickaxes]).toEqual([true, 35 - first.length]);
    await event.stage.seconds(8);
    expect([other.active, mine.pickaxes]).toEqual([false, 34 - first.length]);
  });

  it('leaves no mask and grants no second reward if the event ends during the animation of a gem', async () => {
    await open();
    for (const gem of covered()) {
      await hit(...gem);
      // The wait is left out after the last gem, because the level is then already 2. The event
      // thus ends in the middle of that animation.
      if (data().level === 1) await event.stage.seconds(8);
    }
    // The energy is read after the last hit, so it must stay the same when the page closes early.
    const energy = amount(ResourceType.Power);
    expect([data().level, isMasked()]).toEqual([2, true]);
    await event.at(49);
    await event.stage.seconds(10);
    expect([page.getView()?.isActive(), isMasked(), amount(ResourceType.Power)]).toEqual([false, false, energy]);
    await open();
    expect(page.getView()?.isActive()).toBe(false);
  });

  it.each([
    ['its prefab', () => [event.stage.makeUnavailable(`${FOLDER}/prefab/game_stone_view`)]],
    [
      'every map',
      () => {
        // The maps were already loaded in `beforeEach`. They have to be removed, since `load`
        // requests only missing maps and would not notice the unavailable files.
        mine.levelDatas.clear();
        return GameStoneModel.modelsArray.map(({ level }) =>
          event.stage.makeUnavailable(`${FOLDER}/levels/level${level}`),
        );
      },
    ],
  ])('opens at the second attempt if %s could not be loaded', async (_, lose) => {
    // `lose` makes the files unavailable and returns the functions that bring them back. The
    // failed attempt must leave neither a page nor a mask, or the second one could not succeed.
    const found = lose();
    await open();
    expect([page.getView()?.isActive() ?? false, isMasked()]).toEqual([false, false]);
    for (const bring of found) bring();
    await open();
    expect(page.getView()?.isActive()).toBe(true);
  });
});
