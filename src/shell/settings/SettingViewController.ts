import { type Point, ZERO } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { SettingView } from './SettingView';

const QUICK_UPGRADE_KEY = 'com.game.quickUpgrade';
const BOARD_PREFIX = 'com.game.setting.board.';

/** Preference keys of the board's settings, without their common prefix. */
export const GamePreferenceKey = {
  BoardAutoMerge: 'board_auto_merge',
  BoardBlast: 'board_blast',
  BoardSettingOpen: 'board_setting_open',
} as const;

/** Controller of the settings window. Also stores settings of the room and of the board. */
@registerClass('SettingViewController')
export class SettingViewController extends BaseViewController<SettingView> {
  /** True if the player has switched off the build buttons in the room. */
  get isCloseQuickUpgrade(): boolean {
    return PrefUtils.getBool(QUICK_UPGRADE_KEY);
  }

  set isCloseQuickUpgrade(closed: boolean) {
    PrefUtils.setBool(QUICK_UPGRADE_KEY, closed);
  }

  switchStateForBoard(key: string): boolean {
    return PrefUtils.getBool(BOARD_PREFIX + key, true);
  }

  /** Toggles a setting of the board and returns its new state. */
  triggerBoardSwitch(key: string): boolean {
    const on = !this.switchStateForBoard(key);
    PrefUtils.setBool(BOARD_PREFIX + key, on);
    return on;
  }

  markBoardSettingOpened(): void {
    PrefUtils.setBool(BOARD_PREFIX + GamePreferenceKey.BoardSettingOpen, true);
  }

  boardSettingHasOpened(): boolean {
    return PrefUtils.getBool(BOARD_PREFIX + GamePreferenceKey.BoardSettingOpen);
  }

  switchWorldLocationAt(index: number): Point {
    return this.view?.switchWorldLocationAt(index) ?? ZERO;
  }
}
