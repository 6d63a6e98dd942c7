import { type Point, ZERO } from '#engine/math';
import { PrefUtils } from '#framework/PrefUtils';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { SettingView } from './SettingView';

const QUICK_UPGRADE = 'com.game.quickUpgrade';
const BOARD = 'com.game.setting.board.';

/** Keys of the board's own switches. */
export const GamePreferenceKey = {
  BoardAutoMerge: 'board_auto_merge',
  BoardBlast: 'board_blast',
  BoardSettingOpen: 'board_setting_open',
} as const;

/** The settings screen, and the switches that rooms and board read. */
@registerClass('SettingViewController')
export class SettingViewController extends BaseViewController<SettingView> {
  /** The player does not want the build buttons in the room. */
  get isCloseQuickUpgrade(): boolean {
    return PrefUtils.getBool(QUICK_UPGRADE);
  }

  set isCloseQuickUpgrade(closed: boolean) {
    PrefUtils.setBool(QUICK_UPGRADE, closed);
  }

  switchStateForBoard(key: string): boolean {
    return PrefUtils.getBool(BOARD + key, true);
  }

  /** Gives the new state. */
  triggerBoardSwitch(key: string): boolean {
    const on = !this.switchStateForBoard(key);
    PrefUtils.setBool(BOARD + key, on);
    return on;
  }

  markBoardSettingOpened(): void {
    PrefUtils.setBool(BOARD + GamePreferenceKey.BoardSettingOpen, true);
  }

  boardSettingHasOpened(): boolean {
    return PrefUtils.getBool(BOARD + GamePreferenceKey.BoardSettingOpen);
  }

  switchWorldLocationAt(index: number): Point {
    return this.view?.switchWorldLocationAt(index) ?? ZERO;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SettingViewController: SettingViewController;
  }
}
