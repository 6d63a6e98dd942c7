import { androidCalls, answer, type Calls, reportPayment, sendEvent } from './simulateApp';

export { app } from './bridge';

/*
 * Simulates an Android app for the store TapTap, in a browser. The player always logs in, pays, and watches videos to
 * the end.
 */

const calls: Calls = {
  ...androidCalls,
  'Utils.isTapTap': () => 'taptap',

  'sdk/MqawSdkUtil.login': () => sendEvent('loginCall', { userId: 'player1', userName: 'Li', token: 'proof' }),
  'sdk/MqawSdkUtil.channelID': () => 'taptap',
  'sdk/MqawSdkUtil.realName': () => sendEvent('TAP_TAP_ANTI_CHECK', '1'),
  'sdk/MqawSdkUtil.setGameRoleInfo': () => {},
  async 'sdk/MqawSdkUtil.payReport'(order, role) {
    await reportPayment(JSON.parse(role).roleID, JSON.parse(order).orderId);
    sendEvent('NativeQueryOrder');
  },
  'sdk/MqawSdkUtil.exit': () => window.close(),
};

window.nativeApp = { call: (name, values) => answer(calls, name, values) };
