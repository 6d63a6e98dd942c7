import { playerLevel } from '#activity/playerLevel';
import { registerClass } from '#framework/classes/registry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { channelSettings } from '#platform/channelSettings';
import { native } from '#platform/nativeApp';
import type { TapEnterGroupDailyShowView } from './TapEnterGroupDailyShowView';

const MIN_LEVEL = 4;
const SHOWN_TODAY_KEY = 'TapEnterGroupDailyShow';

/** Invites the player to the group chat of the players. The window opens automatically once a day. */
@registerClass('TapEnterGroupDailyShowViewController')
export class TapEnterGroupDailyShowViewController extends BaseViewController<TapEnterGroupDailyShowView> {
  get isLevelSatify(): boolean {
    return playerLevel() >= MIN_LEVEL;
  }

  /** True if this build invites players to their group chat. */
  get isTapChannel(): boolean {
    return native.app?.store?.hasPlayerGroup === true && channelSettings.playerGroupUrl !== '';
  }

  canShowView(): boolean {
    return this.isLevelSatify && this.isTapChannel && !PrefUtils.getBool(SHOWN_TODAY_KEY);
  }

  override viewDidAppear(): void {
    this.markTapOpened();
  }

  markTapOpened(): void {
    PrefUtils.setBool(SHOWN_TODAY_KEY, true);
  }

  resetTapOpenCache(): void {
    PrefUtils.setBool(SHOWN_TODAY_KEY, false);
  }
}
