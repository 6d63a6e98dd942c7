import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import type { AntiAddictionBridge } from '#platform/AntiAddictionFlow';
import { channelSettings } from '#platform/channelSettings';
import { LoginChannel } from '#platform/login/LoginSDKInfo';
import { SDKManager } from '#platform/SDKManager';
import { askApp, callApp, hearApp, isAndroid, isIOS, numberOf } from '../app';
import { Waiting } from '../Waiting';
import { NativeManager } from './NativeManager';

const helper = (method: string) => ({ iOS: ['TapTapHelper', method] }) as const;
const hykb = (method: string) => ({ Android: ['sdk/HykbHelper', method] }) as const;

/** Real names, play time and spending, as iOS and the stores TapTap and hykb watch over them. */
@registerClass('AntiAddictionBridge')
export class TapTapNative implements AntiAddictionBridge {
  private readonly waitingForName = new Waiting(false);
  private readonly waitingForPay = new Waiting(false);
  private isListening = false;

  static contactService(): string {
    const { contactNumber } = channelSettings;
    return contactNumber && `QQ号 ${contactNumber}`;
  }

  onInit(_isNew: boolean): void {
    if (!this.applies || this.isListening) return;
    this.isListening = true;
    hearApp('TAP_TAP_ANTI_CHECK', (text) => {
      Logger.info(`实名认证结果: ${text}`);
      this.waitingForName.answer(numberOf(text) > 0);
    });
    hearApp('TAP_TAP_PAY_LIMIT_CHECK', (text) => {
      Logger.info(`检查支付结果: ${text}`);
      this.waitingForPay.answer(numberOf(text) > 0);
    });
    hearApp('TAP_TAP_SUBMIT_PAY', (text) => Logger.info(`提交支付结果: ${text}`));
  }

  setUserId(uid: string, callback: (accepted: boolean) => void): void {
    if (!this.applies) {
      callback(true);
      return;
    }
    this.waitingForName.for(callback);
    const isAsked = this.isHykb
      ? askApp(hykb('setUserId'), uid)
      : isIOS()
        ? askApp(helper('setUserId:'), uid)
        : askApp({ Android: ['sdk/MqawSdkUtil', 'realName'] });
    // An app from before the check has nobody to ask.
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
    this.waitingForPay.for(callback);
    // In the store hykb the answer comes without a question.
    if (isIOS() && !askApp(helper('checkPayLimit:'), price)) this.waitingForPay.answer(true);
  }

  submitPay(price: number): void {
    callApp(helper('submitPayAmount:'), price);
  }

  private get isHykb(): boolean {
    return NativeManager.getNativeChannel() === 'hykb';
  }

  /** Other stores do all this by themselves. */
  private get applies(): boolean {
    const { Login } = SDKManager;
    const others = [LoginChannel.Default, LoginChannel.NB];
    return (
      isIOS() || (isAndroid() && !Login.getIsNativeAggreg() && !others.some((channel) => Login.agents.has(channel)))
    );
  }
}
