import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { newItem } from '#board/items/newItem';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { BornResult } from '#board/rules/BornResult';
import { GameStoneLevelModel, GameStoneModel } from '#config/generated/models';
import { ZERO } from '#engine/math';
import { PrefUtils } from '#framework/PrefUtils';
import { ResourceType } from '#framework/ResourceDefine';
import maps from '../../../content/files/remote/-activity/-gamestone/main/levels.mjs';
import { GameStoneController } from './GameStoneController';

let event: OpenEvent<GameStoneController>;
let mine: GameStoneController;
const data = () => mine.gameData ?? expect.fail();
const amount = (type: ResourceType) => event.save.resData.getResourceByType(type);
const breakAll = (blocks: readonly number[]) => blocks.map((block) => mine.chiselCake(false, block)).at(-1);

beforeEach(() => {
  event = openEvent(GameStoneController);
  mine = event.rules;
  for (const { level } of GameStoneModel.modelsArray)
    mine.levelDatas.set(level, maps[`level${level}`] ?? expect.fail());
});

describe('pickaxes', () => {
  const BASKET = '10111';
  const produce = (id: string, gives = '10001') => {
    const result = BornResult.success.setBornItem(newItem(gives));
    result.producerId = id;
    mine.addPickaxeScore(result, ZERO);
  };

  it('come with energy spent on the main board, one for each full gauge; the rest stays', () => {
    data().pickaxeScore = 10;
    produce(BASKET);
    expect([data().pickaxeScore, mine.pickaxes]).toEqual([11, 5]);
    PrefUtils.setBool(BoardFuncHelper.doubleBetPrefKeyFrom(), true);
    produce(BASKET);
    expect([data().pickaxeScore, mine.pickaxes]).toEqual([1, 6]);
  });

  it.each([
    ['what costs no energy', () => produce('10226')],
    ['a thing of no board', () => produce('7')],
    ['a production that gave nothing', () => mine.addPickaxeScore(BornResult.success, ZERO)],
    [
      'a player below the level',
      () => {
        event.save.playerData.level = 9;
        produce(BASKET);
      },
    ],
  ])('do not come from %s', (_, act) => {
    act();
    expect(data().pickaxeScore).toBe(0);
  });
});

describe('a map', () => {
  it('frees a gem when its last block breaks, and pays once when all are free', () => {
    const { stones } = mine.getCurLevelData() ?? expect.fail();
    const [first, last] = [stones[0] ?? expect.fail(), stones.at(-1) ?? expect.fail()];
    const reward = mine.getCurReward();
    const before = [amount(ResourceType.Power), amount(ResourceType.Pickaxe)];
    expect(breakAll(first.occupy.slice(1))).toEqual({ finishLevel: false, finishStone: false, stoneId: '' });
    expect(breakAll(first.occupy.slice(0, 1))).toEqual({ finishLevel: false, finishStone: true, stoneId: first.id });
    expect(breakAll(last.occupy)).toEqual({ finishLevel: true, finishStone: true, stoneId: last.id });
    expect(mine.finishMap()).toEqual(reward);
    expect([amount(ResourceType.Power), amount(ResourceType.Pickaxe)]).toEqual([
      (before[0] ?? 0) + 10,
      (before[1] ?? 0) + 1,
    ]);
    expect(data()).toMatchObject({ level: 2, damagedBlocks: [], finishStones: [], stoneCount: stones.length });
    expect(mine.chiselCake(true).finishLevel).toBe(false);
  });

  it('is drawn from those of its level, and never twice in a row', () => {
    const rows = GameStoneLevelModel.modelsArray.map(({ levels }) => [...levels]);
    vi.spyOn(Math, 'random').mockReturnValue(0);
    const drawn = [1, 1, 2, 2, 6, 99].map((level) => {
      data().clearMap();
      data().level = level;
      mine.getCurLevelData();
      return data().lastLevel;
    });
    vi.restoreAllMocks();
    expect(drawn).toEqual(['1', '2', '3', '4', '11', '12']);
    expect(GameStoneLevelModel.modelsArray.map(({ levels }) => levels)).toEqual(rows);
  });

  it('is another one when its row is gone, or its file did not come', () => {
    Object.assign(data(), { curModelId: '7', damagedBlocks: [1, 2], finishStones: ['r'] });
    expect(mine.getCurLevelData()).toBeDefined();
    expect(data()).toMatchObject({ damagedBlocks: [], finishStones: [] });
    mine.levelDatas.clear();
    data().clearMap();
    expect([mine.getCurLevelData(), data().curModelId]).toEqual([undefined, '']);
    mine.levelDatas.set(9, maps.level9 ?? expect.fail());
    expect([mine.getCurLevelData(), data().lastLevel]).toEqual([maps.level9, '9']);
  });
});

describe('a run', () => {
  it('begins at the first level with five pickaxes, once', () => {
    Object.assign(data(), { level: 4, pickaxeScore: 3, stoneCount: 9 });
    event.save.resData.addResource(ResourceType.Pickaxe, 30);
    event.begin(1);
    expect([data().level, mine.pickaxes]).toEqual([4, 35]);
    event.begin(2);
    expect([data().level, data().pickaxeScore, data().stoneCount, mine.pickaxes]).toEqual([1, 0, 9, 5]);
  });

  it('is looked back on after its end by whoever has finished a map', async () => {
    await event.at(49);
    expect([mine.isButtonShow(), mine.canPlay(), mine.needSettle()]).toEqual([false, false, false]);
    data().level = 2;
    expect(mine.needSettle()).toBe(true);
    await event.at(73);
    expect(mine.needSettle()).toBe(false);
  });
});
