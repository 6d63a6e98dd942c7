/** What the app around the game tells and shows; its host fills it in, other machines have none. */
export interface NativeApp {
  /** The store that this build was made for. */
  getNativeChannel(): string;
  getPrivacyUrl(): string;
  getUserUrl(): string;
  /** Some stores show their own pages. */
  showProivacy(): void;
  showUserAgreement(): void;
}

export const native: { app?: NativeApp } = {};
