/*
 * Adapts the game to the quick-game runtimes of Huawei, vivo and OPPO. An abstract class holds the
 * answers they share, and the subclasses add their own identity, vibration and clipboard format.
 * Simple runtime calls are skipped when they are absent, while calls with an answer go through
 * `ask`, and their failures are logged. Huawei also keeps track of the shortcut and announces each
 * answer about it to the rest of the game.
 */
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { TipsManager } from '#framework/views/TipsManager';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformBase, type PrivacyConfig, VibrateType } from '#platform/PlatformBase';
import { standardDocuments } from '#platform/WebPlatform';
import { EnPlatform } from '#schema/pb';
import { type Asked, ask } from './MiniGame';

/**
 * Shape of a runtime call that answers later: the options and the callbacks travel in one object.
 */
type Ask<Options, Answer> = (options: Options & Asked<Answer>) => void;

/** What the quick-game runtimes of phone makers offer, as far as this game uses it. */
export interface QuickGame {
  vibrateShort?(): void;
  vibrateLong?(): void;
  /**
   * Huawei receives the text as `data` and vivo as `text`, so both fields are optional.
   */
  setClipboardData?: Ask<{ readonly data?: string; readonly text?: string }, unknown>;
  exitApplication?(options?: object): void;
  getLaunchOptionsSync?(): Readonly<Record<string, string>>;
  hasShortcutInstalled?: Ask<object, boolean>;
  installShortcut?: Ask<object, unknown>;
}

/** Games of phone makers: nothing is shared there, and everybody consents to the game's own documents first. */
abstract class QuickGamePlatform extends PlatformBase {
  constructor(protected readonly runtime: QuickGame) {
    super();
  }

  /**
   * Empty and not abstract, so that only a platform with something to prepare has to override it,
   * as Huawei does.
   */
  init(): void {}

  isPayEnabled(): boolean {
    return true;
  }

  enableShare(): boolean {
    return false;
  }

  enablePrivacy(): boolean {
    return true;
  }

  version(): string {
    return '2.6.0';
  }

  override useKwendoPrivacy(): boolean {
    return false;
  }

  override customPrivacyConfig(): PrivacyConfig {
    return standardDocuments();
  }

  /**
   * Returns before the outcome is known. A failed copy appears only in the log, and the caller
   * does not hear of it.
   */
  protected copied(words: { readonly data?: string; readonly text?: string }): void {
    ask(this.runtime.setClipboardData, words).then(
      () => Logger.info('The text was copied.'),
      (error: unknown) => Logger.warn('The text could not be copied.', error),
    );
  }
}

export class HuaweiMiniPlatform extends QuickGamePlatform {
  /**
   * Stays false until the runtime reports a shortcut, so the shortcut is also on offer while the
   * question is open or after it has failed.
   */
  private isShortCut = false;

  override init(): void {
    ask(this.runtime.hasShortcutInstalled, {}).then(
      (isInstalled) => this.setShortcut(isInstalled),
      (error: unknown) => Logger.info('Nobody knows whether there is a shortcut.', error),
    );
  }

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.HUAWEI_MINI;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_HUAWEI_MINI;
  }

  onVibrate(type: VibrateType): void {
    // Only Light is short here, whereas vivo makes only Medium long.
    if (type === VibrateType.Light) this.runtime.vibrateShort?.();
    else this.runtime.vibrateLong?.();
  }

  override copyToClipboard(data: string): void {
    this.copied({ data });
  }

  override checkCanAddShortcut(): boolean {
    return !this.isShortCut;
  }

  override addDesktop(): void {
    // The state changes only when the runtime confirms the installation. After a failure the
    // entrance stays, and the player sees a short message.
    ask(this.runtime.installShortcut, {}).then(
      () => this.setShortcut(true),
      (error: unknown) => {
        Logger.warn('The shortcut was not added.', error);
        TipsManager.instance?.show('添加失败');
      },
    );
  }

  override getLaunchQuery(): Readonly<Record<string, string>> {
    // The launch options themselves serve as the query; without the call, the result is empty.
    return this.runtime.getLaunchOptionsSync?.() ?? {};
  }

  override os(): string {
    return 'Android';
  }

  override exitGame(): void {
    this.runtime.exitApplication?.({});
  }

  override enableAutoLogin(): boolean {
    return false;
  }

  override enableLoginRetryBtn(): boolean {
    return true;
  }

  /** Entrances that offer it look again. */
  private setShortcut(isInstalled: boolean): void {
    this.isShortCut = isInstalled;
    // Must follow the assignment, because listeners that ask `checkCanAddShortcut` in response
    // have to see the new value.
    Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
  }
}

export class VivoPlatform extends QuickGamePlatform {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.MiniVivo;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_VIVO_MINI;
  }

  onVibrate(type: VibrateType): void {
    if (type === VibrateType.Medium) this.runtime.vibrateLong?.();
    else this.runtime.vibrateShort?.();
  }

  override copyToClipboard(text: string): void {
    this.copied({ text });
  }

  override exitGame(): void {
    this.runtime.exitApplication?.();
  }

  override enableAutoLogin(): boolean {
    return false;
  }
}

export class OppoPlatform extends QuickGamePlatform {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.OPPO_MINI;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_OPPO_MINI;
  }

  /**
   * Requests to vibrate have no effect on OPPO.
   */
  onVibrate(): void {}
}
