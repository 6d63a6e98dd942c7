/*
 * Gives the Android answers to the questions that the game asks its platform, on top of the
 * defaults in `NativePlatform`. Some answers are constants. The legal addresses, the exit and the
 * contact come from `NativeManager`, while vibration is a direct call to the app.
 */
import { registerClass } from '#framework/classes/registry';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { EnPlatform } from '#schema/pb';
import { callApp } from './app';
import { NativeManager } from './bridges/NativeManager';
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

  protected override exit(): void {
    NativeManager.store?.exit();
  }

  /** Returns false, because the apps cannot share anything. */
  override enablePassRoomShareReward(): boolean {
    return false;
  }

  override showEmail(): boolean {
    return true;
  }

  /**
   * `??` falls back to the inherited address only if there is no store or its contact is null or
   * undefined. An empty text from the store is returned as it is.
   */
  override emailAdress(): string {
    return NativeManager.store?.contact() ?? super.emailAdress();
  }
}
