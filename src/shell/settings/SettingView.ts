/*
 * Connects the nodes of the settings prefab with the stored preferences, the sound and the
 * platform. `onInit` adds the listeners and hides what the platform lacks, and `closeGaps` then
 * closes the space that this leaves. `onOpen` refreshes the switches and the player's ID. A tap on
 * a switch changes the setting first and then draws all switches from the settings, so the window
 * keeps no copy of their state.
 */
import { PlayerManager } from '#data/PlayerManager';
import { type Point, ZERO } from '#engine/math';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioManager } from '#framework/sound/AudioManager';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { lowerDialog } from '#framework/widgets/lowerDialog';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { copyOnTap } from '#platform/front/copyOnTap';
import { PrivacyType } from '#platform/front/PrivacyType';
import { showLegalPage } from '#platform/front/showLegalPage';
import { PlatformManager } from '#platform/PlatformManager';
import { askToDeleteAccount, logOut } from './account';
import { SetSwitch } from './SetSwitch';
import type { SettingViewController } from './SettingViewController';

/**
 * The order matters: `flips` in `onInit`, `states` in `showSwitches` and the index of
 * `switchWorldLocationAt` all rely on it. A new switch needs the same position in each list.
 */
const SWITCHES = ['music_switch', 'audio_switch', 'vibrate_switch', 'quickUpgrade_switch'] as const;
const MIN_VIDEO_LEVEL = 20;
/** Rows that some platforms don't have, from top to bottom. The numbers are the distances to the next row in the prefab. */
const OPTIONAL_ROWS = [
  ['e-mail_layout', 68],
  ['btn_layout', 102],
  ['more', 88],
] as const;

/**
 * Window with the switches for sound, vibration and build buttons, and with the account, legal pages and contact
 * address.
 */
@registerClass('SettingView')
export class SettingView extends BaseView<'remote/-views/setting/setting_view'> {
  override onInit(): void {
    const flips = [this.flipMusic, this.flipSound, this.flipVibration, this.flipBuildButtons];
    SWITCHES.forEach((name, index) => {
      this.addClickEventListenerByName(name, () => {
        // The methods are in the list without their object, so `call` has to supply `this`.
        flips[index]?.call(this);
        this.showSwitches();
      });
    });
    this.prepareLegalPages();
    this.prepareAccountButtons();
    this.prepareContact();
    this.setText('version', versionText());
    // Has to come last, because it measures which rows the calls above have left visible.
    this.closeGaps();
  }

  override onOpen(): void {
    this.showSwitches();
    this.setText('uid', `ID:${PlayerManager.instance?.userData.userId ?? ''}`);
  }

  /**
   * Takes an index into `SWITCHES`, so 3 is the switch for the build buttons. An index out of
   * range or a missing node gives `ZERO`.
   */
  switchWorldLocationAt(index: number): Point {
    const name = SWITCHES[index];
    return (name && this.getNodeWithName(name)?.worldPosition) ?? ZERO;
  }

  private get settings(): SettingViewController {
    return this.viewController as SettingViewController;
  }

  private showSwitches(): void {
    const audio = Entry.getManager(AudioManager);
    const states = [
      audio?.isMusicOn ?? true,
      audio?.isAudioOn ?? true,
      PlatformManager.vibrateIsEnabled,
      !this.settings.isCloseQuickUpgrade,
    ];
    SWITCHES.forEach((name, index) => {
      this.getComponentWithName(name, SetSwitch)?.setState(states[index] ?? false);
    });
  }

  private flipMusic(): void {
    const audio = Entry.getManager(AudioManager);
    if (!audio) return;
    audio.isMusicOn = !audio.isMusicOn;
    // Switching off has stopped the music, so the current piece has to be started again.
    if (audio.isMusicOn) audio.playMusic(audio.getCurBGM());
    else audio.stopMusic();
  }

  private flipSound(): void {
    const audio = Entry.getManager(AudioManager);
    if (audio) audio.isAudioOn = !audio.isAudioOn;
  }

  private flipVibration(): void {
    PlatformManager.vibrateIsEnabled = !PlatformManager.vibrateIsEnabled;
  }

  private flipBuildButtons(): void {
    const { settings } = this;
    settings.isCloseQuickUpgrade = !settings.isCloseQuickUpgrade;
    // The change takes effect at once in the room of the current module. Without a tab manager,
    // this is the normal room.
    const inCup = Entry.getManager('TabBarManager')?.isInCupModule;
    const room = Entry.getController(inCup ? 'CupRoomViewController' : 'RoomViewController');
    if (settings.isCloseQuickUpgrade) room?.hideAllShortcutButtons();
    else room?.showAllShortcutButtons();
  }

  private prepareLegalPages(): void {
    const { platform } = PlatformManager.instance;
    this.addClickEventListenerByName('fwtk_btn', () => showLegalPage(PrivacyType.USER));
    this.addClickEventListenerByName('yszc_btn', () => showLegalPage(PrivacyType.PRIVACY));
    // One of the three is enough to show the row. The last one gives a configuration instead of a
    // boolean, hence the conversion below.
    const hasPages = platform?.enablePrivacy() || platform?.enableMainPrivacy() || platform?.customPrivacyConfig();
    this.setNodeActive('btn_layout', Boolean(hasPages));
  }

  private prepareAccountButtons(): void {
    const { platform } = PlatformManager.instance;
    this.setNodeActive('logout_btn', platform?.hasLogout ?? false);
    this.addClickEventListenerByName('logout_btn', () => {
      // Deleting asks for confirmation first, while logging out begins at once.
      if (platform?.shouldDeleteAccountWhenLogout()) askToDeleteAccount();
      else void logOut();
    });
    const type = platform?.platformType();
    this.setNodeActive('special_btn', type === PLATFORM_TYPE.MiniWechat || type === PLATFORM_TYPE.QQ);
    this.addClickEventListenerByName('special_btn', () => {
      // A missing player counts as level 1 and gets the tip instead of the window.
      if ((PlayerManager.instance?.userData.level ?? 1) < MIN_VIDEO_LEVEL) {
        TipsManager.instance?.show('function_need_upgrade', [String(MIN_VIDEO_LEVEL)]);
      } else Entry.getController('SpecialVideoViewController')?.showView();
    });
  }

  private prepareContact(): void {
    const { platform } = PlatformManager.instance;
    const address = platform?.emailAdress() ?? '';
    this.setText('e-mail', address);
    // The row also stays hidden if the platform wants to show an address but has none.
    this.setNodeActive('e-mail_layout', Boolean(platform?.showEmail() && address));
    const userId = PlayerManager.instance?.userData.userId ?? '';
    for (const name of ['e-mail', 'e-mail_sign']) copyOnTap(this, name, address);
    for (const name of ['uid', 'uid_sign']) copyOnTap(this, name, userId);
  }

  /** Moves the rows up over those that this platform does not have, and reduces the height of the window. */
  private closeGaps(): void {
    const rows = OPTIONAL_ROWS.map(([name, height]) => {
      const row = this.getNodeWithName(name);
      // An active row whose children are all inactive counts as hidden too, since it would leave
      // an empty strip.
      const isShown = row?.active && row.children.some(({ active }) => active);
      return { row, hiddenHeight: isShown ? 0 : height };
    });
    const total = rows.reduce((sum, { hiddenHeight }) => sum + hiddenHeight, 0);
    lowerDialog(this.boundNode, total, ['version']);
    let gap = 0;
    for (const { row, hiddenHeight } of rows) {
      // Moves the row before its own height is added, so a hidden row shifts only those below it.
      // Without the contact address and the legal pages, 'more' moves up by 68 + 102 = 170.
      if (row) row.y += gap;
      gap += hiddenHeight;
    }
  }
}

function versionText(): string {
  const build = AssetBundleInfoChecker.currentBundleBuildInfo;
  // `||` also replaces an empty checksum, so the last part of the version always has content.
  return `${PlatformManager.instance.version()}.${build?.remoteBundleInfoMd5?.slice(0, 5) || '00000'}`;
}
