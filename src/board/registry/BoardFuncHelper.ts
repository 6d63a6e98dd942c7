import { BehaviorSubject } from 'rxjs';
import { PackArrayModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { PowerTypeList, ResourceType } from '#framework/constants/ResourceDefine';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { getOtherBoard } from './otherBoards';

const DOUBLE_BET = 'com.game.board.doubleBet';
const DOUBLE_BET_USED = 'com.game.board.doubleBetUsed';

/**
 * The energy type of the current board, and the double bet. With the double bet, most producers take twice the energy
 * and give items that are one level higher.
 */
@registerClass('BoardFuncHelper')
export class BoardFuncHelper {
  static powerType = ResourceType.Power;
  /**
   * Always false in this game. If it were true, a merged item would merge again with equal neighbours (see
   * `MergeChain`).
   */
  static readonly isAutoMergeEnable: boolean = false;
  /** Always false in this game. If it were true, a merge could create its new item twice (see `tryBlastMerge()`). */
  static readonly isBlastEnable: boolean = false;
  /** If true, merges offer a bubble regardless of the probability. */
  static mustMergeBubble = false;
  private static readonly doubleBetSignalMap = new Map<ResourceType, BehaviorSubject<boolean>>();

  static init(): void {
    BoardFuncHelper.initDoubleBetSignalMapData();
  }

  static initDoubleBetSignalMapData(): void {
    for (const type of PowerTypeList) {
      BoardFuncHelper.doubleBetSignalFrom(type).next(BoardFuncHelper.isDoubleBetEnable(type));
    }
  }

  static setPowerType(type: ResourceType): void {
    BoardFuncHelper.powerType = type;
  }

  static doubleBetSignalFrom(type = BoardFuncHelper.powerType): BehaviorSubject<boolean> {
    let signal = BoardFuncHelper.doubleBetSignalMap.get(type);
    if (!signal) {
      signal = new BehaviorSubject(false);
      BoardFuncHelper.doubleBetSignalMap.set(type, signal);
    }
    return signal;
  }

  static energyTypeOf(board: BoardType | undefined): ResourceType {
    return board === BoardType.CHEF ? ResourceType.ChefPower : ResourceType.Power;
  }

  static getDoubleBetSignalWithBoardType(board: BoardType): BehaviorSubject<boolean> {
    return BoardFuncHelper.doubleBetSignalFrom(BoardFuncHelper.energyTypeOf(board));
  }

  static isDoubleBetEnable(type = BoardFuncHelper.powerType): boolean {
    return PrefUtils.getBool(BoardFuncHelper.doubleBetPrefKeyFrom(type));
  }

  static energyCostFactor(type = BoardFuncHelper.powerType): 1 | 2 {
    return BoardFuncHelper.isDoubleBetEnable(type) ? 2 : 1;
  }

  static doubleBetPrefKeyFrom(type = BoardFuncHelper.powerType): string {
    return keyOf(DOUBLE_BET, type);
  }

  static doubleBetUsedPrefKeyFrom(type = BoardFuncHelper.powerType): string {
    return keyOf(DOUBLE_BET_USED, type);
  }

  static isDoubleBetFuncOpen(type = BoardFuncHelper.powerType): boolean {
    if (type === ResourceType.ChefPower) return getOtherBoard(BoardType.CHEF)?.isDoubleBetOpen?.() ?? false;
    return (PlayerManager.instance?.userData.playerData.level ?? 1) >= packNumber('doubleBetLevel');
  }

  /**
   * Switches the double bet on or off for all energy types together. It stays off for energy types for which it is not
   * unlocked yet.
   */
  static toggleDoubleBet(): void {
    const turnsOn = !BoardFuncHelper.isDoubleBetEnable();
    for (const [type, signal] of BoardFuncHelper.doubleBetSignalMap) {
      const on = turnsOn && BoardFuncHelper.isDoubleBetFuncOpen(type);
      PrefUtils.setBool(BoardFuncHelper.doubleBetPrefKeyFrom(type), on);
      PrefUtils.setBool(BoardFuncHelper.doubleBetUsedPrefKeyFrom(type), true);
      signal.next(on);
      if (!on || type !== ResourceType.ChefPower) continue;
      trackEvent('double_yellowtili_open', { open_type: BoardFuncHelper.powerType === type ? 1 : 2 });
    }
  }

  static doubleBetValidFor(itemId: string): boolean {
    return !PackArrayModel.getModelById('9990043')?.unlockprice.includes(itemId);
  }

  static getEnergyCostFor(itemId: string, type = BoardFuncHelper.powerType): 1 | 2 {
    return BoardFuncHelper.doubleBetValidFor(itemId) ? BoardFuncHelper.energyCostFactor(type) : 1;
  }

  static getBoardPowerName(type = BoardFuncHelper.powerType): 'chef' | '' {
    return type === ResourceType.ChefPower ? 'chef' : '';
  }
}

const keyOf = (name: string, type: ResourceType): string => (type === ResourceType.Power ? name : `${name}_${type}`);
