/*
 * Replaces the page's `XMLHttpRequest` so that a call from the bridge is answered inside the page.
 * A request to "/call" is decoded into a name and its values, looked up in `calls`, and answered
 * before `send` returns; other requests go to the network. Results that an app reports later, such
 * as logins and payments, reach the game through `sendEvent`. Payments are kept in `localStorage`,
 * so they survive a reload.
 */
import { answer, type Calls, createReceipt, sendEvent, sendWatchedVideo } from './simulateApp';

export { app } from './bridge';

/*
 * Simulates an iPhone app in a browser. It answers the requests to "/call", as the app does for its web view. The player
 * always logs in, pays, and watches videos to the end.
 */

interface Payment {
  readonly pid: string;
  readonly receipt: string;
}

/** Payments that the game has not finished yet. The App Store reports them again at each start. */
const payments = {
  get list(): readonly Payment[] {
    return JSON.parse(localStorage.getItem('App Store') ?? '[]');
  },
  set list(list: readonly Payment[]) {
    localStorage.setItem('App Store', JSON.stringify(list));
  },
};
const reportPaid = (payment: Payment) => sendEvent('APPLE_PAY_RESULT', { result: true, ...payment });

const calls: Calls = {
  'NativeUtils.requestIDFA': () => {},
  'NativeUtils.vibrate:': () => {},
  'NativeUtils.setClipboard:': () => {},
  'NativeUtils.exit': () => window.close(),
  // This name has no class in front because it arrives through `app.send`, which passes the bare
  // event name.
  hideStatusBar: () => {},
  'TAAnalytics.login:': () => {},
  'TAAnalytics.setSuperProperty:value:': () => {},
  'TAAnalytics.track:parameters:': () => {},
  'GravityAnalytics.setupWithAppId:accessToken:clientId:': () => {},
  'GravityAnalytics.registerWithUserId:version:': () => {},
  'GravityAnalytics.setSuperProperty:value:': () => {},
  'GravityAnalytics.track:parameters:': () => {},
  'GravityAnalytics.payWithPrice:unit:orderId:': () => {},

  'WXLogin.initWX:link:': () => {},
  'WXLogin.isWechatInstalled': () => true,
  'WXLogin.startAuthRequest': () => sendEvent('WECHAT_LOGIN_RESULT', { result: 0, code: 'player1' }),
  'AppleLogin.isAvailable': () => true,
  'AppleLogin.login': () => sendEvent('APPLE_LOGIN_RESULT', '1'),

  'TapTapHelper.setUserId:': () => sendEvent('TAP_TAP_ANTI_CHECK', '1'),
  'TapTapHelper.startAntiAddiction': () => {},
  'TapTapHelper.checkPayLimit:': () => sendEvent('TAP_TAP_PAY_LIMIT_CHECK', '1'),
  'TapTapHelper.submitPayAmount:': () => {},

  'ApplePay.queryProductWithIds:': () => {},
  'ApplePay.readyToHandleReceipt': () => payments.list.forEach(reportPaid),
  'ApplePay.buyWithPid:'(pid) {
    const payment = { pid, receipt: createReceipt() };
    // The getter parses a new array at each read, so a `push` would be lost. Storing comes before
    // the report, so the payment is already listed when the game reacts.
    payments.list = [...payments.list, payment];
    reportPaid(payment);
    return true;
  },
  'ApplePay.cosumeTransactionWithPid:'(pid) {
    const finished = payments.list.find((payment) => payment.pid === pid);
    payments.list = payments.list.filter((payment) => payment !== finished);
  },

  'ToBidHelper.loadRewardAdWithPlacementId:userId:': () => sendEvent('TOBID_REWARD_AD_LOAD_RESULT', '1'),
  'ToBidHelper.isRewardAdReadyWithPlacementId:userId:': () => true,
  'ToBidHelper.showRewardAdWithPlacementId:': sendWatchedVideo,
};

window.XMLHttpRequest = class extends XMLHttpRequest {
  private address = new URL(location.href);

  /**
   * Without the default, an omitted argument would be passed on as `undefined`, which makes the
   * request synchronous.
   */
  override open(method: string, url: string | URL, isAsync = true): void {
    this.address = new URL(url, location.href);
    super.open(method, url, isAsync);
  }

  override send(body?: XMLHttpRequestBodyInit): void {
    if (this.address.pathname !== '/call') {
      super.send(body);
      return;
    }
    // The query `["ApplePay.buyWithPid:","p1"]` gives that name and the values `["p1"]`.
    const [name, ...values] = JSON.parse(decodeURIComponent(this.address.search.slice(1)));
    // `responseText` is a read-only getter, so an own property has to hide it. No load event
    // fires; the caller must read the text directly after `send`.
    Object.defineProperty(this, 'responseText', { value: answer(calls, name, JSON.stringify(values)) });
  }
};
