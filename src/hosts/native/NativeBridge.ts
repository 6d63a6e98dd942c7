import type { DnBridge } from './DnBridge';

/** The two ways between the game and the app around it; what they carry is text, numbers and yes or no. */
export interface NativeBridge {
  readonly os: 'Android' | 'iOS';
  /**
   * Calls a static method of a class of the app, which answers at once. Classes of Android are named with their folder,
   * "sdk/WxSDKManager"; the app knows the rest of the path. Methods of iOS have a colon for each value.
   */
  callStatic(className: string, method: string, ...values: readonly (string | number | boolean)[]): unknown;
  /** Hears an event of the app; it carries one text. */
  on(event: string, hear: (text: string) => void): void;
  send(event: string, text: string): void;
  /** Shows a page in the phone's browser. */
  open?(url: string): void;
  /** Begins the game anew, as if it had just been opened. */
  restart?(): void;
}

/** Filled before the game starts; without it no class here reaches anybody. `dn` is there in builds of that store. */
export const nativeHost: { bridge?: NativeBridge; dn?: DnBridge } = {};
