import { BaseActivityController } from '#activity/BaseActivityController';
import { EnergyCounter } from '#activity/kit/rules/EnergyCounter';
import { energySpentOn } from '#activity/kit/rules/energySpentOn';
import type { BornResult } from '#board/rules/BornResult';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GameStoneLevelModel, GameStoneModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import type { Point } from '#engine/math';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { GameStoneData } from './GameStoneData';
import { type GemMap, GemMaps } from './GemMaps';

/** The result of breaking a block. */
export interface Hit {
  readonly finishLevel: boolean;
  readonly finishStone: boolean;
  /**
   * Id of the gem that this hit has freed, or "" if it has freed none. If it has freed several gems, the id of the last
   * one in `stones`.
   */
  readonly stoneId: string;
}

/** The result of a hit with a pickaxe. `rewards` is only set if this hit has completed the map. */
export interface PickaxeHit extends Hit {
  readonly rewards?: readonly RewardItem[] | undefined;
}

/**
 * The rules of the gem mine. Energy spent on the main board gives pickaxes. Each pickaxe breaks one block of ice, and a
 * gem is free when all of its blocks are broken.
 * When all gems of a map are free, the player gets a reward and the next map.
 */
@controller('GameStoneController')
export class GameStoneController extends BaseActivityController {
  readonly activityType = EnActivityType.ACTIVITY_TYPE_GAME_STONE;
  /** The loaded maps, by their number. */
  readonly levelDatas = new GemMaps();
  private readonly energyCounter = new EnergyCounter(() => this.gameData, {
    score: 'pickaxeScore',
    price: () => this.maxPickaxeScore,
  });
  /** True if the page has opened automatically since the game was started. */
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

  /** Energy needed for one pickaxe. */
  get maxPickaxeScore(): number {
    return packNumber('pickaxeEnergy');
  }

  /** True if play has ended and the player has completed at least one map, so that there are results to show. */
  needSettle(): boolean {
    return this.isActivityEnd && this.isRecordOfRun && (this.gameData?.level ?? 1) > 1;
  }

  protected override get currencies(): readonly ResourceType[] {
    return [ResourceType.Pickaxe];
  }

  /** Starts a new event run, with some pickaxes. */
  override clearOldActivityData(): void {
    this.gameData?.clearActivityData(String(this.activity?.id));
    const gain = { getType: GetType.GameStone, price: 0 };
    PlayerManager.instance?.userResData.addResource(ResourceType.Pickaxe, packNumber('firstPickaxes'), gain);
  }

  /** Counts the energy that a production on the main board has cost, and gives a pickaxe when it is enough. */
  addPickaxeScore(result: BornResult, at: Point): void {
    const energy = this.isPlayable ? energySpentOn(result) : 0;
    if (!energy) return;
    if (this.energyCounter.addEnergy(energy)) {
      const gain = { getType: GetType.GameStone, price: 1, startWorldPoint: at };
      PlayerManager.instance?.userResData.addResource(ResourceType.Pickaxe, 1, gain);
    }
    this.eventManager?.dispatchEvent(EventName.ADD_PICKAXE);
  }

  /**
   * Breaks a block with a pickaxe. All results are in the save afterwards. Returns undefined if the player has no
   * pickaxe.
   */
  hitBlock(block: number): PickaxeHit | undefined {
    if (!this.spendPickaxe()) return undefined;
    const hit = this.chiselCake(false, block);
    return { ...hit, rewards: hit.finishLevel ? this.finishMap() : undefined };
  }

  /** Subtracts one pickaxe. Returns false if the player has none. */
  spendPickaxe(): boolean {
    return PlayerManager.instance?.userResData.minusResource(ResourceType.Pickaxe, 1) ?? false;
  }

  /** Loads the missing maps. Returns undefined if all maps are already loaded. */
  loadLevelJson(): Promise<unknown> | undefined {
    return this.levelDatas.load();
  }

  /**
   * Returns the current map. If there is none, chooses a new one at random. Returns undefined if the file of the map
   * was not loaded.
   */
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

  /** Returns the reward for completing the current map. */
  getCurReward(): RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(this.curModel?.reward ?? '');
  }

  /**
   * Returns the ids of the gems in the order of the crown's slots: the middle one first, then the others to its left
   * and right.
   */
  getLevelGameStoneOrder(): string[] {
    const ids = this.getCurLevelData()?.stones.map(({ id }) => id) ?? [];
    const middle = Math.floor(ids.length / 2);
    const places = ids.flatMap((_, i) => (i ? [middle - i, middle + i] : [middle]));
    return places.flatMap((place) => ids[place] ?? []);
  }

  /** Breaks a block and updates the free gems. With `checkOnly`, only updates the free gems. */
  chiselCake(checkOnly: boolean, blockIndex = -1): Hit {
    const data = this.gameData;
    const stones = this.getCurLevelData()?.stones ?? [];
    if (!data || !stones.length) return { finishLevel: false, finishStone: false, stoneId: '' };
    if (!checkOnly) data.damagedBlocks.push(blockIndex);
    const freedGems = stones.filter(
      ({ id, occupy }) =>
        !data.finishStones.includes(id) && occupy.every((block) => data.damagedBlocks.includes(block)),
    );
    data.finishStones = [...new Set([...data.finishStones, ...freedGems.map(({ id }) => id)])];
    data.stoneCount += freedGems.length;
    const finishLevel = data.finishStones.length >= stones.length;
    if (finishLevel) PlayerManager.sync();
    return { finishLevel, finishStone: freedGems.length > 0, stoneId: freedGems.at(-1)?.id ?? '' };
  }

  /**
   * Grants the reward of the completed map and removes the map, in one step. So nothing is lost if the page is closed
   * during the animation.
   */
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

  /**
   * Chooses a random map for the current level, if possible not the same map as last time. Levels beyond the end of the
   * table use its last row.
   */
  private drawMap(data: GameStoneData): void {
    const rows = GameStoneLevelModel.modelsArray;
    const { levels = [] } = rows[Math.min(data.level, rows.length) - 1] ?? {};
    const loaded = GameStoneModel.modelsArray.filter(({ level }) => this.levelDatas.has(level));
    const wanted = levels.flatMap((map) => loaded.find(({ level }) => level === Number(map)) ?? []);
    const maps = wanted.length ? wanted : loaded;
    const others = maps.filter(({ level }) => String(level) !== data.lastLevel);
    const choice = others.length ? others : maps;
    // Because of the rounding, the first and the last map are half as likely as the others.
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
