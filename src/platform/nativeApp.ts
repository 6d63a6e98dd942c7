import type { SDKInfo } from './SDKInfo';

/** Checks of the app that limit play time and payments of minors. */
export interface MinorsCheck {
  /**
   * Lets the app check the player's real name. The app answers with the event `TAP_TAP_ANTI_CHECK`. Returns false if the app
   * lacks this check, so that the player may play.
   */
  checkName(uid: string): boolean;
  /** Called when the player enters the game, so that the app can count the play time. */
  countPlayTime(): void;
  /**
   * Lets the app check a payment. `price` is in fen. The app answers with the event `TAP_TAP_PAY_LIMIT_CHECK`. Returns false
   * if the app lacks this check. Without this method, the game allows each payment. Only called if the store's `PaySDKInfo`
   * has `antiAddiction`.
   */
  checkPayment?(price: number): boolean;
}

/** What the game does in the apps for one Android store. */
export interface AndroidStore {
  /** Creates the list of services: login, payment, videos and analytics. */
  createInfo(): SDKInfo;
  /**
   * Who asks the player to accept the privacy policy. With "start screen", the player ticks a box there, and the game sends
   * no data about the player before. With "app", the app asks before it opens the page, and the game sends data at once.
   */
  readonly consent: 'start screen' | 'app';
  /** How the game checks minors. With "store", the library of the store does it by itself. */
  readonly minors: MinorsCheck | 'store';
  /** Who tells the player about maintenance before the game starts. With "store", the game shows no such announcements. */
  readonly announcements: 'game' | 'store';
  /** True if the game invites players to the group chat at `playerGroupUrl` of the settings. */
  readonly hasPlayerGroup: boolean;
  /**
   * The store's own pages for the user agreement and the privacy policy. With "publisher", the game opens the addresses that
   * the app returns.
   */
  readonly legalPages: { showUserAgreement(): void; showPrivacy(): void } | 'publisher';
  /** Returns the contact for questions of players. */
  contact(): string;
  /** Closes the app. */
  exit(): void;
}

/** Functions of the native app around the game. The native host sets them, and other runtimes have none. */
export interface NativeApp {
  /** Returns the Android store, such as "taptap". */
  getNativeChannel(): string;
  /** The store for which this Android app was built. undefined on iPhones. */
  readonly store: AndroidStore | undefined;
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
