/*
 * Settles for iOS which platform is reported, which logins are offered and whether the game may
 * sell. Payment and logins depend on `ServerConfigManager.isInReview`, which is read at each call,
 * so an answer can change once the server's configuration arrives. Vibration, the clipboard and
 * leaving the game go to the app's `NativeUtils`.
 */
import { registerClass } from '#framework/classes/registry';
import { ServerConfigManager } from '#net/ServerConfigManager';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { VibrateType } from '#platform/PlatformBase';
import { EnPlatform } from '#schema/pb';
import { callApp, tryCallApp } from './app';
import { NativePlatform } from './NativePlatform';

const utils = (method: string) => ({ iOS: ['NativeUtils', method] }) as const;

/**
 * The iOS platform. While Apple reviews a build, the game sells nothing, and players log in as guests or with Apple
 * instead of WeChat.
 */
@registerClass('iOSPlatform')
export class iOSPlatform extends NativePlatform {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.IOS;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_IOS;
  }

  isPayEnabled(): boolean {
    return !ServerConfigManager.isInReview;
  }

  enablePrivacy(): boolean {
    return true;
  }

  onVibrate(type: VibrateType): void {
    // Sends the name of the enum member, not its number, so renaming a member changes what the app
    // receives.
    callApp(utils('vibrate:'), VibrateType[type]);
  }

  override async copyToClipboard(text: string): Promise<boolean> {
    // The inherited way is used only if the call to the app did not succeed.
    return tryCallApp(utils('setClipboard:'), text) || super.copyToClipboard(text);
  }

  protected override exit(): void {
    callApp(utils('exit'));
  }

  override shouldDeleteAccountWhenLogout(): boolean {
    return true;
  }

  override enableGuestLogin(): boolean {
    return ServerConfigManager.isInReview;
  }

  override enableAppleLogin(): boolean {
    return ServerConfigManager.isInReview;
  }

  /**
   * Has to stay the opposite of the guest and Apple switches. Otherwise one state of the flag
   * could leave players with none of the three.
   */
  override enableWechatLogin(): boolean {
    return !ServerConfigManager.isInReview;
  }

  override enableReview(): boolean {
    return true;
  }
}
