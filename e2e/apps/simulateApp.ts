/** Functions of a simulated app by their names. Each gets the values that the game sends. */
export type Calls = Readonly<Record<string, (...values: string[]) => unknown>>;

/** Returns the app's answer as JSON text. It is empty if the app does not know the name. */
export function answer(calls: Calls, name: string, values: string): string {
  const call = Object.hasOwn(calls, name) ? calls[name] : undefined;
  console.info(call ? 'The game calls' : 'The app does not know', name, values);
  return call ? JSON.stringify(call(...JSON.parse(values)) ?? null) : '';
}

/** Sends an event to the game after the current call has returned, as real apps do. */
export function sendEvent(name: string, data: string | object = ''): void {
  const text = typeof data === 'string' ? data : JSON.stringify(data);
  console.info('The app sends', name, text);
  setTimeout(() => window.sendToGame(name, text));
}

/** Reports a payment to the local game server, as Android stores do. Call it later to simulate money that comes late. */
export async function reportPayment(uid: string, orderId: string): Promise<void> {
  const body = JSON.stringify([uid, orderId]);
  const { ok, status } = await fetch(`${import.meta.env.SERVER_SWITCHES}/pay`, { method: 'POST', body });
  if (!ok) throw new Error(`The game server has refused the payment with ${status}.`);
}

/** Returns a new receipt of the App Store. The local game server accepts only receipts that start with this text. */
export const createReceipt = (): string => `paid with play money ${Math.random()}`;

/** Calls that the apps for all Android stores get. */
export const androidCalls: Calls = {
  'Utils.getPrivacyUrl': () => 'https://game.example/privacy',
  'Utils.getUserUrl': () => 'https://game.example/terms',
  'AppActivity.hideSplash': () => {},
  'NativeUtils.vibrator': () => {},
  'NativeUtils.exit': () => window.close(),
  hideStatusBar: () => {},
  'TA/TAAnalytics.login': () => {},
  'TA/TAAnalytics.setSuperProperties': () => {},
  'TA/TAAnalytics.trackEvent': () => {},

  setTobidParameter: () => {},
  loadRewardAd: () => sendEvent('TOBID_REWARD_AD_LOAD_RESULT', '1'),
  showRewardAd: sendWatchedVideo,
};

/** Sends the events of a video that the player watches to the end. */
export function sendWatchedVideo(): void {
  sendEvent('TOBID_START_PLAY_REWARD_AD');
  sendEvent('TOBID_WATCH_REWARD_AD_FINISH', '1');
  sendEvent('TOBID_WATCH_REWARD_AD_CLOSE');
}
