/*
 * Chooses the checks for minors that fit the running app and turns the app's events into
 * callbacks. A request stores its callback in a `PendingAnswer` and then calls the app, whose
 * answer comes later through a listener from `onInit`. That method therefore has to run before the
 * first check. Where no check applies, names and payments are accepted at once.
 */
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import type { AntiAddictionBridge } from '#platform/AntiAddictionFlow';
import { channelSettings } from '#platform/channelSettings';
import { type MinorsCheck, native } from '#platform/nativeApp';
import { callApp, isIOS, numberOf, onAppEvent, tryCallApp } from '../app';
import { PendingAnswer } from '../PendingAnswer';

const helper = (method: string) => ({ iOS: ['TapTapHelper', method] }) as const;
const hykb = (method: string) => ({ Android: ['sdk/HykbHelper', method] }) as const;

/**
 * Has no `checkPayment`, so `checkPay` allows payments at once for this store. The player's id is
 * not passed to the app, and play time is not counted from here.
 */
export const TAPTAP_CHECK: MinorsCheck = {
  checkName: () => tryCallApp({ Android: ['sdk/MqawSdkUtil', 'realName'] }),
  countPlayTime() {},
};

export const HYKB_CHECK: MinorsCheck = {
  checkName: (uid) => tryCallApp(hykb('setUserId'), uid),
  countPlayTime: () => void callApp(hykb('startAntiAddiction')),
  // The app answers without a call.
  checkPayment: () => true,
};

const IPHONE_CHECK: MinorsCheck = {
  checkName: (uid) => tryCallApp(helper('setUserId:'), uid),
  countPlayTime: () => void callApp(helper('startAntiAddiction')),
  checkPayment: (price) => tryCallApp(helper('checkPayLimit:'), price),
};

/** Checks real names, play time and spending of minors through the native app. */
@registerClass('AntiAddictionBridge')
export class TapTapNative implements AntiAddictionBridge {
  private readonly pendingNameCheck = new PendingAnswer(false);
  private readonly pendingPayCheck = new PendingAnswer(false);
  private isListening = false;

  /**
   * An empty contact number is returned as it is, so that the label never appears without a
   * number.
   */
  static contactService(): string {
    const { contactNumber } = channelSettings;
    return contactNumber && `QQ号 ${contactNumber}`;
  }

  onInit(_isNew: boolean): void {
    // The flag keeps repeated calls from registering the listeners twice. A call made while there
    // is no check leaves it false, so a later call can still register them.
    if (!this.check || this.isListening) return;
    this.isListening = true;
    onAppEvent('TAP_TAP_ANTI_CHECK', (text) => {
      Logger.info(`实名认证结果: ${text}`);
      // A number above 0 means accepted: "1" passes and "0" is refused. The payment check below
      // reads its answer the same way.
      this.pendingNameCheck.answer(numberOf(text) > 0);
    });
    onAppEvent('TAP_TAP_PAY_LIMIT_CHECK', (text) => {
      Logger.info(`检查支付结果: ${text}`);
      this.pendingPayCheck.answer(numberOf(text) > 0);
    });
    onAppEvent('TAP_TAP_SUBMIT_PAY', (text) => Logger.info(`提交支付结果: ${text}`));
  }

  setUserId(uid: string, callback: (accepted: boolean) => void): void {
    const { check } = this;
    if (!check) {
      callback(true);
      return;
    }
    // The callback has to be registered before the app is called, because the answer may be given
    // right below, when the call cannot be made.
    this.pendingNameCheck.onAnswer(callback);
    // Accepts the player if the app is too old to check names.
    if (!check.checkName(uid)) this.pendingNameCheck.answer(true);
  }

  onEnterGame(): void {
    this.check?.countPlayTime();
  }

  checkPay(price: number, callback: (allowed: boolean) => void): void {
    const { check } = this;
    if (!check?.checkPayment) {
      callback(true);
      return;
    }
    this.pendingPayCheck.onAnswer(callback);
    // Allows the payment if the app is too old to check payments.
    if (!check.checkPayment(price)) this.pendingPayCheck.answer(true);
  }

  /**
   * Names only an iOS method. The event that reports the outcome is just logged, so callers learn
   * nothing about it.
   */
  submitPay(price: number): void {
    callApp(helper('submitPayAmount:'), price);
  }

  /** The app's checks. undefined if the game has nothing to ask. */
  private get check(): MinorsCheck | undefined {
    if (isIOS()) return IPHONE_CHECK;
    // A store marked 'store' is treated like one without checks: names and payments pass, and
    // `onEnterGame` does nothing.
    const minors = native.app?.store?.minors;
    return minors === 'store' ? undefined : minors;
  }
}
