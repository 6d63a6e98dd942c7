import { BaseActivityController } from '#activity/BaseActivityController';
import { EnergyPurse } from '#activity/kit/EnergyPurse';
import { energySpentOn } from '#activity/kit/energySpentOn';
import type { BornResult } from '#board/rules/BornResult';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GameStoneLevelModel, GameStoneModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/decorators';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { ResourceType } from '#framework/ResourceDefine';
import { trackEvent } from '#framework/trackEvent';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { GameStoneData } from './GameStoneData';
import { type GemMap, GemMaps } from './GemMaps';

/** What came of a hit. */
export interface Hit {
  readonly finishLevel: boolean;
  readonly finishStone: boolean;
  /** The gem that was set free; of several the last one of the map. */
  readonly stoneId: string;
}

/** A hit, and what the map pays when it was the last one. */
export interface Strike extends Hit {
  readonly rewards?: readonly RewardItem[] | undefined;
}

/**
 * The rules of the gem mine: energy spent on the main board makes pickaxes, each breaks one block of ice, and a gem is
 * free when no block covers it any more. A map without covered gems pays its reward, and the next one comes.
 */
@controller('GameStoneController')
export class GameStoneController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_GAME_STONE;
  /** The maps that are loaded. */
  readonly levelDatas = new GemMaps();
  private readonly purse = new EnergyPurse(() => this.gameData, {
    score: 'pickaxeScore',
    price: () => this.maxPickaxeScore,
  });
  /** The page has opened by itself since the game began. */
  autoShowView = false;

  get gameData(): GameStoneData | undefined {
    return PlayerManager.instance?.userData.gameStoneData;
  }

  get record(): GameStoneData | undefined {
    return this.gameData;
  }

  get pickaxes(): number {
    return PlayerManager.instance?.userResData.getResourceByType(ResourceType.Pickaxe) ?? 0;
  }

  /** Energy for one pickaxe. */
  get maxPickaxeScore(): number {
    return packNumber('pickaxeEnergy');
  }

  /** The run is over, and there is something to look back on. */
  needSettle(): boolean {
    return this.isActivityEnd && this.isRecordOfRun && (this.gameData?.level ?? 1) > 1;
  }

  protected override get purses(): readonly ResourceType[] {
    return [ResourceType.Pickaxe];
  }

  /** A new run begins with some pickaxes. */
  override clearOldActivityData(): void {
    this.gameData?.clearActivityData(String(this.activity?.id));
    const gain = { getType: GetType.GameStone, price: 0 };
    PlayerManager.instance?.userResData.addResource(ResourceType.Pickaxe, packNumber('firstPickaxes'), gain);
  }

  /** Something was produced on a board. */
  addPickaxeScore(result: BornResult, at: Point): void {
    const energy = this.isPlayable ? energySpentOn(result) : 0;
    if (!energy) return;
    if (this.purse.addEnergy(energy)) {
      const gain = { getType: GetType.GameStone, price: 1, startWorldPoint: at };
      PlayerManager.instance?.userResData.addResource(ResourceType.Pickaxe, 1, gain);
    }
    this.eventManager?.dispatchEvent(EventName.ADD_PICKAXE);
  }

  /** A pickaxe breaks a block: all that comes of it is in the save. Nothing without a pickaxe. */
  strike(block: number): Strike | undefined {
    if (!this.spendPickaxe()) return undefined;
    const hit = this.chiselCake(false, block);
    return { ...hit, rewards: hit.finishLevel ? this.finishMap() : undefined };
  }

  /** False when there is none. */
  spendPickaxe(): boolean {
    return PlayerManager.instance?.userResData.minusResource(ResourceType.Pickaxe, 1) ?? false;
  }

  /** Nothing to wait for once all maps are there. */
  loadLevelJson(): Promise<unknown> | undefined {
    return this.levelDatas.load();
  }

  /** The present map; draws one when there is none. Nothing when its file did not come. */
  getCurLevelData(): GemMap | undefined {
    const data = this.gameData;
    if (!data) return undefined;
    if (data.curModelId && !this.curModel) {
      Logger.error(`找不到对应的关卡model: ${data.curModelId}`);
      data.clearMap();
    }
    if (!data.curModelId) this.drawMap(data);
    return this.levelDatas.get(this.curModel?.level ?? 0);
  }

  /** What a finished map pays. */
  getCurReward(): RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(this.curModel?.reward ?? '');
  }

  /** The gems of the present map as they sit in the crown: the first in its middle, the others left and right in turn. */
  getLevelGameStoneOrder(): string[] {
    const ids = this.getCurLevelData()?.stones.map(({ id }) => id) ?? [];
    const middle = Math.floor(ids.length / 2);
    const places = ids.flatMap((_, i) => (i ? [middle - i, middle + i] : [middle]));
    return places.flatMap((place) => ids[place] ?? []);
  }

  /** Breaks a block; with `checkOnly` it looks at what is free already. */
  chiselCake(checkOnly: boolean, blockIndex = -1): Hit {
    const data = this.gameData;
    const stones = this.getCurLevelData()?.stones ?? [];
    if (!data || !stones.length) return { finishLevel: false, finishStone: false, stoneId: '' };
    if (!checkOnly) data.damagedBlocks.push(blockIndex);
    const freed = stones.filter(
      ({ id, occupy }) =>
        !data.finishStones.includes(id) && occupy.every((block) => data.damagedBlocks.includes(block)),
    );
    data.finishStones = [...new Set([...data.finishStones, ...freed.map(({ id }) => id)])];
    data.stoneCount += freed.length;
    const finishLevel = data.finishStones.length >= stones.length;
    if (finishLevel) PlayerManager.sync();
    return { finishLevel, finishStone: freed.length > 0, stoneId: freed.at(-1)?.id ?? '' };
  }

  /** Pays for the finished map and leaves it, in one step: what the player sees of it may end at any time. */
  finishMap(): readonly RewardItem[] {
    const data = this.gameData;
    if (!data) return [];
    if (!this.curModel) Logger.error(`关卡${data.level}领奖失败: ${data.curModelId}`);
    trackEvent('lostcrown_level_end', {
      game_stone_level: data.level,
      map_id: data.curModelId,
      use_pickaxe: data.damagedBlocks.length,
    });
    const rewards = this.getCurReward();
    FunctionsUtils.takePbRewards(rewards, GetType.GameStone);
    data.clearLevelData();
    PlayerManager.sync();
    return rewards;
  }

  private get curModel(): GameStoneModel | undefined {
    return GameStoneModel.getModelById(this.gameData?.curModelId ?? '');
  }

  /** One of the maps for this level, not the last one again. Levels beyond the table take its last row. */
  private drawMap(data: GameStoneData): void {
    const rows = GameStoneLevelModel.modelsArray;
    const { levels = [] } = rows[Math.min(data.level, rows.length) - 1] ?? {};
    const loaded = GameStoneModel.modelsArray.filter(({ level }) => this.levelDatas.has(level));
    const wanted = levels.flatMap((map) => loaded.find(({ level }) => level === Number(map)) ?? []);
    const maps = wanted.length ? wanted : loaded;
    const others = maps.filter(({ level }) => String(level) !== data.lastLevel);
    const choice = others.length ? others : maps;
    // The first and the last one come half as often as those between.
    const drawn = choice[Math.round(Math.random() * (choice.length - 1))];
    if (!drawn) return;
    Object.assign(data, { curModelId: drawn.id, lastLevel: String(drawn.level) });
    trackEvent('lostcrown_level_start', {
      game_stone_level: data.level,
      map_id: data.curModelId,
      pickaxe: this.pickaxes,
    });
  }
}

saveModel('gameStoneData', () => new GameStoneData());

declare module '#data/UserDataModel' {
  interface SaveModels {
    gameStoneData: GameStoneData;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    GameStoneController: GameStoneController;
  }
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.ADD_PICKAXE]: undefined;
  }
}
