import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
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
  private readonly waitingForName = new PendingAnswer(false);
  private readonly waitingForPay = new PendingAnswer(false);
  private isListening = false;

  static contactService(): string {
    const { contactNumber } = channelSettings;
    return contactNumber && `QQ号 ${contactNumber}`;
  }

  onInit(_isNew: boolean): void {
    if (!this.applies || this.isListening) return;
    this.isListening = true;
    onAppEvent('TAP_TAP_ANTI_CHECK', (text) => {
      Logger.info(`实名认证结果: ${text}`);
      this.waitingForName.answer(numberOf(text) > 0);
    });
    onAppEvent('TAP_TAP_PAY_LIMIT_CHECK', (text) => {
      Logger.info(`检查支付结果: ${text}`);
      this.waitingForPay.answer(numberOf(text) > 0);
    });
    onAppEvent('TAP_TAP_SUBMIT_PAY', (text) => Logger.info(`提交支付结果: ${text}`));
  }

  setUserId(uid: string, callback: (accepted: boolean) => void): void {
    if (!this.applies) {
      callback(true);
      return;
    }
    this.waitingForName.onAnswer(callback);
    const isAsked = this.isHykb
      ? tryCallApp(hykb('setUserId'), uid)
      : isIOS()
        ? tryCallApp(helper('setUserId:'), uid)
        : tryCallApp({ Android: ['sdk/MqawSdkUtil', 'realName'] });
    // Accepts the player if the app is too old to check names.
    if (!isAsked) this.waitingForName.answer(true);
  }

  onEnterGame(): void {
    if (!this.applies) return;
    if (isIOS()) callApp(helper('startAntiAddiction'));
    else if (this.isHykb) callApp(hykb('startAntiAddiction'));
  }

  checkPay(price: number, callback: (allowed: boolean) => void): void {
    if (!this.applies || (isAndroid() && !this.isHykb)) {
      callback(true);
      return;
    }
    this.waitingForPay.onAnswer(callback);
    // Only the iOS app has a method for this check. If the app is too old to have it, each payment is allowed.
    if (isIOS() && !tryCallApp(helper('checkPayLimit:'), price)) this.waitingForPay.answer(true);
  }

  submitPay(price: number): void {
    callApp(helper('submitPayAmount:'), price);
  }

  private get isHykb(): boolean {
    return NativeManager.getNativeChannel() === 'hykb';
  }

  /** True if the game must ask the app to check the player's real name, and on iOS also payments. */
  private get applies(): boolean {
    const { Login } = SDKManager;
    const others = [LoginChannel.Default, LoginChannel.NB];
    return (
      isIOS() || (isAndroid() && !Login.getIsNativeAggreg() && !others.some((channel) => Login.agents.has(channel)))
    );
  }
}
