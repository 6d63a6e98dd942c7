/** Functions of the native app around the game. The native host sets them, and other runtimes have none. */
export interface NativeApp {
  /** Returns the Android store, such as "taptap". */
  getNativeChannel(): string;
  getPrivacyUrl(): string;
  getUserUrl(): string;
  /** True if the store has its own pages for the user agreement and the privacy policy. */
  readonly hasStorePages: boolean;
  showProivacy(): void;
  showUserAgreement(): void;
  /** Hides the picture that the app shows until the game draws. */
  hideSplash(): void;
  /** Hides the status bar of the phone. */
  hideStatusBar(): void;
}

export const native: { app?: NativeApp } = {};
