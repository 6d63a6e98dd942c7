import { ShareType } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { EnPlatform } from '#schema/pb';
import { PLATFORM_TYPE } from './AppEnum';
import { consentText } from './buildSettings';
import { gameLeft } from './gameLeft';
import { PlatformBase, type PrivacyConfig, type ShareMessage, VibrateType } from './PlatformBase';
import { device } from './page';
import { randomMessage, shareLink } from './shareLink';

/** The documents of runtimes without pages of their own. */
export const standardDocuments = (): PrivacyConfig => ({
  title: consentText(),
  privacyTitle: '用户协议与隐私政策',
  privacyFileName: 'huawei_privacy_policy',
  agreementTitle: '用户协议',
  agreementFileName: 'huawei_privacy_policy',
});

/** A web page, and every runtime that the game does not know. */
@registerClass('WebPlatform')
export class WebPlatform extends PlatformBase {
  override hasLogout = true;

  init(): void {}

  onVibrate(type: VibrateType): void {
    device.page?.vibrate?.(type === VibrateType.Light ? 10 : 25);
  }

  /** A player of the page leaves for good, or not at all: there is no other way in than the account of this device. */
  override shouldDeleteAccountWhenLogout(): boolean {
    return true;
  }

  override showEmail(): boolean {
    return true;
  }

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.WEB;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_UNKNOWN;
  }

  version(): string {
    return '2.8.0';
  }

  isPayEnabled(): boolean {
    return true;
  }

  enableShare(): boolean {
    return true;
  }

  enablePrivacy(): boolean {
    return false;
  }

  override useKwendoPrivacy(): boolean {
    return false;
  }

  override customPrivacyConfig(): PrivacyConfig {
    return standardDocuments();
  }

  override copyToClipboard(text: string): void {
    device.page?.copy(text).catch((error) => Logger.warn('The page may not write to the clipboard.', error));
  }

  /** Invitations and gifts travel as links to the page. */
  override getLaunchQuery(): Readonly<Record<string, string>> {
    return device.page?.query ?? {};
  }

  override forgetLaunchQuery(names: readonly string[]): void {
    device.page?.removeQuery?.(names);
  }

  override share(message: ShareMessage, type: ShareType): void {
    void shareLink(message, type);
  }

  override shareAppMessage(query = ''): void {
    void shareLink({ ...randomMessage(this.shareAppMessages), query }, ShareType.NONE);
  }

  override invite(query: string, type: ShareType): void {
    void shareLink({ ...randomMessage(this.inviteMessages), query }, type);
  }

  /** A page cannot close itself: the game stops, and offers to begin anew. */
  override exitGame(): void {
    gameLeft.emit();
  }

  override restartGame(): void {
    device.page?.reload();
  }
}
