import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { EnPlatform } from '#schema/pb';
import { callApp } from './app';
import { DnNative } from './bridges/DnNative';
import { MqawNative } from './bridges/MqawNative';
import { NativeManager } from './bridges/NativeManager';
import { NBNative } from './bridges/NBNative';
import { TapTapNative } from './bridges/TapTapNative';
import { NativePlatform } from './NativePlatform';

const utils = (method: string) => ({ Android: ['NativeUtils', method] }) as const;

@registerClass('AndroidPlatform')
export class AndroidPlatform extends NativePlatform {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.ANDROID;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_ANDROID;
  }

  isPayEnabled(): boolean {
    return true;
  }

  enablePrivacy(): boolean {
    return false;
  }

  override enableMainPrivacy(): boolean {
    return true;
  }

  override kwendoPrivacyURL(): string {
    return NativeManager.getPrivacyUrl();
  }

  override kwendoUserURL(): string {
    return NativeManager.getUserUrl();
  }

  onVibrate(): void {
    callApp(utils('vibrator'));
  }

  /** Leaves the game. Some stores have their own call for this. */
  protected override exit(): void {
    const channel = NativeManager.getNativeChannel();
    if (channel === 'DN') {
      Logger.info('exitGame: DN');
      DnNative.exitGame();
    } else if (channel === 'nb') NBNative.exit();
    else if (channel === 'taptap') MqawNative.exit();
    else callApp(utils('exit'));
  }

  /** Returns false, because the apps cannot share anything. */
  override enablePassRoomShareReward(): boolean {
    return false;
  }

  override showEmail(): boolean {
    return true;
  }

  /** Returns the contact for questions of players. Some stores have their own. */
  override emailAdress(): string {
    const channel = NativeManager.getNativeChannel();
    if (channel === 'DN') return DnNative.getEmail();
    return channel === 'taptap' ? TapTapNative.contactService() : super.emailAdress();
  }
}
