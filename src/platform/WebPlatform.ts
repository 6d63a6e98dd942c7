import { registerClass } from '#framework/classes/registry';
import { ShareType } from '#framework/constants/GameEnum';
import { EnPlatform } from '#schema/pb';
import { PLATFORM_TYPE } from './AppEnum';
import { consentText } from './buildSettings';
import { gameLeft } from './gameLeft';
import { PlatformBase, type PrivacyConfig, type ShareMessage, VibrateType } from './PlatformBase';
import { device } from './page';
import { randomMessage, shareLink } from './shareLink';

/** Legal texts that several runtimes share. */
export const standardDocuments = (): PrivacyConfig => ({
  title: consentText(),
  privacyTitle: '用户协议与隐私政策',
  privacyFileName: 'huawei_privacy_policy',
  agreementTitle: '用户协议',
  agreementFileName: 'huawei_privacy_policy',
});

/** The platform for web pages. Also used for unknown runtimes. */
@registerClass('WebPlatform')
export class WebPlatform extends PlatformBase {
  override hasLogout = true;

  init(): void {}

  onVibrate(type: VibrateType): void {
    device.page?.vibrate?.(type === VibrateType.Light ? 10 : 25);
  }

  /** True, because web pages only have guest accounts. After a logout, the player could never return to the account. */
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

  /** Returns the parameters of the page's address. */
  override getLaunchQuery(): Readonly<Record<string, string>> {
    return device.page?.query ?? {};
  }

  override share(message: ShareMessage, type: ShareType): Promise<boolean> {
    return shareLink(message, type);
  }

  override shareAppMessage(query = ''): void {
    void shareLink({ ...randomMessage(this.shareAppMessages), query }, ShareType.NONE);
  }

  override invite(query: string, type: ShareType): void {
    void shareLink({ ...randomMessage(this.inviteMessages), query }, type);
  }

  /** Stops the game and offers a restart, because a page cannot close itself. */
  protected override exit(): void {
    gameLeft.emit();
  }
}
