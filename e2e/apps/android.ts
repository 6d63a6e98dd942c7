import { androidCalls, answer, type Calls, reportPayment, sendEvent } from './simulateApp';

export { app } from './bridge';

/*
 * Simulates an Android app for the service QuickGame, in a browser. It adds the same object to the page as the app adds
 * to its web view. The player always logs in, pays, and watches videos to the end.
 */

const calls: Calls = {
  ...androidCalls,
  'Utils.isTapTap': () => '',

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
};

window.nativeApp = { call: (name, values) => answer(calls, name, values) };
