import { answer, type Calls, sendEvent } from './simulateApp';

export { app } from './bridge';

/*
 * Simulates an iPhone app in a browser. It answers `prompt`, as the app does in its web view. The player always logs in,
 * pays, and watches videos to the end.
 */

const calls: Calls = {
  'NativeUtils.requestIDFA': () => {},
  'NativeUtils.vibrate:': () => {},
  'NativeUtils.setClipboard:': () => {},
  'NativeUtils.exit': () => window.close(),
  hideStatusBar: () => {},
  'TAAnalytics.login:': () => {},
  'TAAnalytics.setSuperProperty:value:': () => {},
  'TAAnalytics.track:parameters:': () => {},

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
  'ApplePay.readyToHandleReceipt': () => {},
  'ApplePay.buyWithPid:'(pid) {
    // The local game server accepts this text as a receipt.
    sendEvent('APPLE_PAY_RESULT', { result: true, pid, receipt: `paid with play money ${Math.random()}` });
    return true;
  },
  'ApplePay.cosumeTransactionWithPid:': () => {},

  'ToBidHelper.loadRewardAdWithPlacementId:userId:': () => sendEvent('TOBID_REWARD_AD_LOAD_RESULT', '1'),
  'ToBidHelper.isRewardAdReadyWithPlacementId:userId:': () => true,
  'ToBidHelper.showRewardAdWithPlacementId:'() {
    sendEvent('TOBID_START_PLAY_REWARD_AD');
    sendEvent('TOBID_WATCH_REWARD_AD_FINISH', '1');
    sendEvent('TOBID_WATCH_REWARD_AD_CLOSE');
  },
};

window.prompt = (name = '', values = '[]') => answer(calls, name, values) || null;
