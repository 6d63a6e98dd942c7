/** The two ways between the game and the app around it; what they carry is text, numbers and yes or no. */
export interface NativeBridge {
  readonly os: 'Android' | 'iOS';
  /** Calls a static method of a class of the app, which answers at once. */
  callStatic(className: string, method: string, ...values: readonly (string | number | boolean)[]): unknown;
  /** Hears an event of the app; it carries one text. */
  on(event: string, hear: (text: string) => void): void;
  send(event: string, text: string): void;
}

/** Filled before the game starts; without it no class here reaches anybody. */
export const nativeHost: { bridge?: NativeBridge } = {};
