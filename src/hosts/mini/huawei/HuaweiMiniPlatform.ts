/*
 * Connects the game to Huawei's quick-game runtime: shortcut, vibration, clipboard, launch data
 * and login options. The shortcut state is a cached flag, because the runtime answers
 * asynchronously while `checkCanAddShortcut` must answer at once. Both the query at the start and
 * a successful installation go through `setShortcut`, which also refreshes the buttons.
 */
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { TipsManager } from '#framework/views/TipsManager';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { VibrateType } from '#platform/PlatformBase';
import { EnPlatform } from '#schema/pb';
import { callRuntime } from '../MiniGame';
import { QuickGamePlatform } from '../QuickGamePlatform';

@registerClass('HuaweiMiniPlatform')
export class HuaweiMiniPlatform extends QuickGamePlatform {
  private isShortCut = false;

  override init(): void {
    // Not awaited. Until the answer arrives, and also if the call fails, the flag stays false and
    // the shortcut is still offered.
    callRuntime(this.runtime.hasShortcutInstalled, {}).then(
      (isInstalled) => this.setShortcut(isInstalled),
      (error: unknown) => Logger.info('The runtime did not say whether the shortcut is installed.', error),
    );
  }

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.HUAWEI_MINI;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_HUAWEI_MINI;
  }

  onVibrate(type: VibrateType): void {
    // Every type other than `Light` gives the long vibration. A runtime without the function stays
    // still.
    if (type === VibrateType.Light) this.runtime.vibrateShort?.();
    else this.runtime.vibrateLong?.();
  }

  override copyToClipboard(data: string): Promise<boolean> {
    return this.copyText({ data });
  }

  override checkCanAddShortcut(): boolean {
    return !this.isShortCut;
  }

  override addDesktop(): void {
    callRuntime(this.runtime.installShortcut, {}).then(
      () => this.setShortcut(true),
      (error: unknown) => {
        Logger.warn('The shortcut was not added.', error);
        TipsManager.instance?.show('desktop_not_added');
      },
    );
  }

  /** Returns the launch options and the parameters of the link, which are a JSON text in the launch option `query`. */
  override getLaunchQuery(): Readonly<Record<string, string>> {
    const options = this.runtime.getLaunchOptionsSync?.() ?? {};
    // The link's parameters come last, so they win over a launch option of the same name. The raw
    // `query` text stays in the result too, unless the link has a parameter called `query`.
    return { ...options, ...parametersIn(options.query) };
  }

  override enableAutoLogin(): boolean {
    return false;
  }

  override enableLoginRetryBtn(): boolean {
    return true;
  }

  /** Stores whether the shortcut is installed, and updates the entrances, because one of them offers it. */
  private setShortcut(isInstalled: boolean): void {
    this.isShortCut = isInstalled;
    // Sent after the flag is stored, so that listeners which call `checkCanAddShortcut` get the
    // new value.
    Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
  }
}

function parametersIn(query: string | undefined): Readonly<Record<string, string>> {
  try {
    // A missing or empty query counts as no parameters and logs nothing. Only malformed JSON
    // reaches the warning, and the launch options remain usable even then.
    return JSON.parse(query || '{}') as Readonly<Record<string, string>>;
  } catch (error) {
    Logger.warn(`The parameters of the link cannot be read: "${query}".`, error);
    return {};
  }
}
