import { answer, type Calls, reportPayment, sendEvent } from './simulateApp';

export { app } from './bridge';

/*
 * Simulates an Android app for the service QuickGame, in a browser. It adds the same object to the page as the app adds
 * to its web view. The player always logs in, pays, and watches videos to the end.
 */

const calls: Calls = {
  'Utils.isTapTap': () => '',
  'Utils.getPrivacyUrl': () => 'https://game.example/privacy',
  'Utils.getUserUrl': () => 'https://game.example/terms',
  'AppActivity.hideSplash': () => {},
  'NativeUtils.vibrator': () => {},
  'NativeUtils.exit': () => window.close(),
  hideStatusBar: () => {},
  'TA/TAAnalytics.login': () => {},
  'TA/TAAnalytics.setSuperProperties': () => {},
  'TA/TAAnalytics.trackEvent': () => {},

  setParameter: () => {},
  onLogin() {
    sendEvent('loginCall', { success: true, userId: 'player1', token: 'proof', name: 'Li', channelCode: '12' });
    sendEvent('realNameCall', { realName: true, resumeGame: true });
  },
  setGameRoleInfo: () => {},
  async pay(order) {
    const { roleID, orderId } = JSON.parse(order);
    await reportPayment(roleID, orderId);
    sendEvent('PAY_CALL', '0');
  },

  setTobidParameter: () => {},
  loadRewardAd: () => sendEvent('TOBID_REWARD_AD_LOAD_RESULT', '1'),
  showRewardAd() {
    sendEvent('TOBID_START_PLAY_REWARD_AD');
    sendEvent('TOBID_WATCH_REWARD_AD_FINISH', '1');
    sendEvent('TOBID_WATCH_REWARD_AD_CLOSE');
  },
};

window.nativeApp = { call: (name, values) => answer(calls, name, values) };
