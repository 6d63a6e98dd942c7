import type { DnBridge } from './DnBridge';

/** Connects the game with the native app that shows it. Only texts, numbers and booleans can be exchanged. */
export interface NativeBridge {
  readonly os: 'Android' | 'iOS';
  /**
   * Calls a static method of the app and returns its result.
   * Android classes are named with their folder, such as "sdk/WxSDKManager". iOS methods have a colon for each
   * parameter.
   */
  callStatic(className: string, method: string, ...values: readonly (string | number | boolean)[]): unknown;
  /** Listens to an event of the app. `text` is its data. */
  on(event: string, listener: (text: string) => void): void;
  send(event: string, text: string): void;
  /** Opens a page in the phone's browser. */
  open?(url: string): void;
  restart?(): void;
}

/**
 * The native app and the library of the DN store. Set before the game starts. `dn` exists only in builds for that
 * store.
 */
export const nativeHost: { bridge?: NativeBridge; dn?: DnBridge } = {};
