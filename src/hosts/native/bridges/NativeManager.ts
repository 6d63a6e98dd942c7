/*
 * On Android, asks the app for its channel name and turns the answer into an entry of
 * `ANDROID_STORES`, which in turn decides whose legal pages are shown. The name is not kept, so
 * each read of `store` there calls the app again. Loading the module also registers the class as
 * `native.app`, the object through which other code reaches it.
 */
import { buildSettings } from '#platform/buildSettings';
import { type AndroidStore, type NativeApp, native } from '#platform/nativeApp';
import { ANDROID_STORES, QUICK_GAME } from '../androidStores';
import { callApp, isAndroid, sendToApp, textOf } from '../app';

const utils = (method: string) => ({ Android: ['Utils', method] }) as const;

/** Tells for which store this app was built, and gives access to its user agreement and privacy policy. */
export class NativeManager {
  static getNativeChannel(): string {
    return textOf(callApp(utils('isTapTap')));
  }

  static get store(): AndroidStore | undefined {
    if (!isAndroid()) return undefined;
    const name = NativeManager.getNativeChannel();
    // A name without an entry, even an empty one, gives `QUICK_GAME`, so on Android there is a
    // store to work with.
    return Object.entries(ANDROID_STORES).find(([each]) => each === name)?.[1] ?? QUICK_GAME;
  }

  static getPrivacyUrl(): string {
    return isAndroid() ? textOf(callApp(utils('getPrivacyUrl'))) : buildSettings.privacyPolicyUrl;
  }

  static getUserUrl(): string {
    return textOf(callApp(utils('getUserUrl'))) || buildSettings.privacyPolicyUrl;
  }

  static get hasStorePages(): boolean {
    return NativeManager.storePages !== undefined;
  }

  static showProivacy(): void {
    NativeManager.storePages?.showPrivacy();
  }

  static showUserAgreement(): void {
    NativeManager.storePages?.showUserAgreement();
  }

  /** Hides the start picture of the Android app. Does nothing on iOS. */
  static hideSplash(): void {
    callApp({ Android: ['AppActivity', 'hideSplash'] });
  }

  static hideStatusBar(): void {
    sendToApp('hideStatusBar');
  }

  /**
   * Undefined outside Android and for stores marked 'publisher'. The two show methods then do
   * nothing, so callers can ask `hasStorePages` first.
   */
  private static get storePages() {
    const pages = NativeManager.store?.legalPages;
    return pages === 'publisher' ? undefined : pages;
  }
}

native.app = NativeManager satisfies NativeApp;
