import type { DnBridge } from './DnBridge';

/**
 * Connects the game with the native app that shows it in a web view. Only texts, numbers and booleans can be exchanged.
 * The app must open links of `window.open` in the phone's browser, such as the privacy policy.
 * testing/stores.ts shows which methods and events each store needs.
 */
export interface NativeBridge {
  readonly os: 'Android' | 'iOS';
  /**
   * Calls a static method of the app and returns its result. Throws an error if the app has no such method. Otherwise the
   * game would wait for its answer.
   * - Android classes are named with their folder, such as "sdk/WxSDKManager". "AppActivity" is the main activity of the
   *   app. iOS methods have a colon for each parameter.
   * - These methods return a boolean: `isWechatInstalled`, `isAvailable`, `buyWithPid:`, `init` of "nb/NBActivity", and
   *   those whose name starts with `isRewardAdReady`.
   * - These methods return a text: `isTapTap` (name of the store: "taptap", "hykb", "mpg233", "DN" or "nb". All others
   *   get the services of QuickGame), `getPrivacyUrl` (URL of the privacy policy), `getUserUrl`, `channelID`, and
   *   `agreementUrls` (JSON with the URLs `user` and `privacy`).
   * - All others return nothing.
   */
  callStatic(className: string, method: string, ...values: readonly (string | number | boolean)[]): unknown;
  /** Listens to an event of the app. `text` is its data. */
  on(event: string, listener: (text: string) => void): void;
  send(event: string, text: string): void;
}

/**
 * The native app and the library of the DN store. Set before the game starts. `dn` exists only in builds for that
 * store.
 */
export const nativeHost: { bridge?: NativeBridge; dn?: DnBridge } = {};
