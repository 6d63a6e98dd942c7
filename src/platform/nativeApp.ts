/** What the app around the game tells and shows; its host fills it in, other machines have none. */
export interface NativeApp {
  /** The store that this build was made for. */
  getNativeChannel(): string;
  getPrivacyUrl(): string;
  getUserUrl(): string;
  /** The store has pages of its own for these two. */
  readonly hasStorePages: boolean;
  showProivacy(): void;
  showUserAgreement(): void;
  /** The picture that the app shows until the game draws. */
  hideSplash(): void;
  /** That of the phone: the game has its own. */
  hideStatusBar(): void;
}

export const native: { app?: NativeApp } = {};
