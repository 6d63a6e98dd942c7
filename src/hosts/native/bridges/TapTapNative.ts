import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import type { AntiAddictionBridge } from '#platform/AntiAddictionFlow';
import { channelSettings } from '#platform/channelSettings';
import { LoginChannel } from '#platform/login/LoginSDKInfo';
import { SDKManager } from '#platform/SDKManager';
import { callApp, isAndroid, isIOS, numberOf, onAppEvent, tryCallApp } from '../app';
import { PendingAnswer } from '../PendingAnswer';
import { NativeManager } from './NativeManager';

const helper = (method: string) => ({ iOS: ['TapTapHelper', method] }) as const;
const hykb = (method: string) => ({ Android: ['sdk/HykbHelper', method] }) as const;

/** Checks real names, play time and spending of minors through the native app. */
@registerClass('AntiAddictionBridge')
export class TapTapNative implements AntiAddictionBridge {
  private readonly pendingNameCheck = new PendingAnswer(false);
  private readonly pendingPayCheck = new PendingAnswer(false);
  private isListening = false;

  static contactService(): string {
    const { contactNumber } = channelSettings;
    return contactNumber && `QQ号 ${contactNumber}`;
  }

  onInit(_isNew: boolean): void {
    if (!this.needsChecks || this.isListening) return;
    this.isListening = true;
    onAppEvent('TAP_TAP_ANTI_CHECK', (text) => {
      Logger.info(`实名认证结果: ${text}`);
      this.pendingNameCheck.answer(numberOf(text) > 0);
    });
    onAppEvent('TAP_TAP_PAY_LIMIT_CHECK', (text) => {
      Logger.info(`检查支付结果: ${text}`);
      this.pendingPayCheck.answer(numberOf(text) > 0);
    });
    onAppEvent('TAP_TAP_SUBMIT_PAY', (text) => Logger.info(`提交支付结果: ${text}`));
  }

  setUserId(uid: string, callback: (accepted: boolean) => void): void {
    if (!this.needsChecks) {
      callback(true);
      return;
    }
    this.pendingNameCheck.onAnswer(callback);
    const hasStarted = this.isHykb
      ? tryCallApp(hykb('setUserId'), uid)
      : isIOS()
        ? tryCallApp(helper('setUserId:'), uid)
        : tryCallApp({ Android: ['sdk/MqawSdkUtil', 'realName'] });
    // Accepts the player if the app is too old to check names.
    if (!hasStarted) this.pendingNameCheck.answer(true);
  }

  onEnterGame(): void {
    if (!this.needsChecks) return;
    if (isIOS()) callApp(helper('startAntiAddiction'));
    else if (this.isHykb) callApp(hykb('startAntiAddiction'));
  }

  checkPay(price: number, callback: (allowed: boolean) => void): void {
    if (!this.needsChecks || (isAndroid() && !this.isHykb)) {
      callback(true);
      return;
    }
    this.pendingPayCheck.onAnswer(callback);
    // Only the iOS app has a method for this check. If the app is too old to have it, each payment is allowed.
    if (isIOS() && !tryCallApp(helper('checkPayLimit:'), price)) this.pendingPayCheck.answer(true);
  }

  submitPay(price: number): void {
    callApp(helper('submitPayAmount:'), price);
  }

  private get isHykb(): boolean {
    return NativeManager.getNativeChannel() === 'hykb';
  }

  /** True if the game must ask the app to check the player's real name, and on iOS also payments. */
  private get needsChecks(): boolean {
    const { Login } = SDKManager;
    const excludedChannels = [LoginChannel.Default, LoginChannel.NB];
    return (
      isIOS() ||
      (isAndroid() && !Login.getIsNativeAggreg() && !excludedChannels.some((channel) => Login.agents.has(channel)))
    );
  }
}
