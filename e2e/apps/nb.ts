import { androidCalls, answer, type Calls, reportPayment, sendEvent } from './simulateApp';

export { app } from './bridge';

/*
 * Simulates an Android app for the store nb, in a browser. The player always logs in, pays, and watches videos to the
 * end.
 */

/** The player's id at the game server. */
let playerId = '';

const calls: Calls = {
  ...androidCalls,
  'Utils.isTapTap': () => 'nb',

  'nb/NBActivity.init': () => true,
  'nb/NBMainActivity.login': () => sendEvent('NB_LOGIN_RESULT', { result: 1, uid: 'player1', token: 'proof' }),
  'nb/NBActivity.submit'(player) {
    playerId = JSON.parse(player).uid;
  },
  async 'nb/NBActivity.pay'(order) {
    await reportPayment(playerId, JSON.parse(order).order_id);
    sendEvent('NB_PAY_RESULT', { result: 1 });
  },
  'nb/NBActivity.agreementUrls': () =>
    JSON.stringify({ user: 'https://game.example/terms', privacy: 'https://game.example/privacy' }),
  'nb/NBActivity.exit': () => window.close(),
};

window.nativeApp = { call: (name, values) => answer(calls, name, values) };
