import type { DnBridge } from './DnBridge';

/**
 * Connects the game with the native app that shows it in a web view. Only texts, numbers and booleans can be exchanged.
 * APPS.md describes the app, and lists the methods and events that each store needs.
 */
export interface NativeBridge {
  readonly os: 'Android' | 'iOS';
  /**
   * Calls a static method of the app and returns its result, not a promise. Throws an error if the app has no such
   * method. Otherwise the game would wait for its answer.
   * Android classes are named with their folder, such as "sdk/WxSDKManager". iOS methods have a colon for each parameter.
   */
  callStatic(className: string, method: string, ...values: readonly (string | number | boolean)[]): unknown;
  /** Listens to an event of the app. `text` is its data. */
  on(event: string, listener: (text: string) => void): void;
  /** Sends an event to the app. Throws an error if the app does not know it. */
  send(event: string, text: string): void;
}

/**
 * The native app and the library of the DN store. Set before the game starts. `dn` exists only in builds for that
 * store.
 */
export const nativeHost: { bridge?: NativeBridge; dn?: DnBridge } = {};
