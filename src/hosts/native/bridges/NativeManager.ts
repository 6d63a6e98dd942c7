import { buildSettings } from '#platform/buildSettings';
import { type NativeApp, native } from '#platform/nativeApp';
import { callApp, isAndroid, sendToApp, textOf } from '../app';
import { DnNative } from './DnNative';
import { NBNative } from './NBNative';

const utils = (method: string) => ({ Android: ['Utils', method] }) as const;

/** Stores that have their own pages for the user agreement and the privacy policy. */
const STORE_PAGES: Readonly<Record<string, { showUserAgreement(): void; showPrivacy(): void }>> = {
  DN: { showUserAgreement: () => DnNative.showUserAgreement(), showPrivacy: () => DnNative.shwoProivacy() },
  nb: NBNative,
};

/** Tells for which store this app was built, and gives access to its user agreement and privacy policy. */
export class NativeManager {
  static getNativeChannel(): string {
    return textOf(callApp(utils('isTapTap')));
  }

  static getPrivacyUrl(): string {
    return isAndroid() ? textOf(callApp(utils('getPrivacyUrl'))) : buildSettings.privacyPolicyUrl;
  }

  static getUserUrl(): string {
    return textOf(callApp(utils('getUserUrl'))) || buildSettings.privacyPolicyUrl;
  }

  static get hasStorePages(): boolean {
    return Object.hasOwn(STORE_PAGES, NativeManager.getNativeChannel());
  }

  static showProivacy(): void {
    STORE_PAGES[NativeManager.getNativeChannel()]?.showPrivacy();
  }

  static showUserAgreement(): void {
    STORE_PAGES[NativeManager.getNativeChannel()]?.showUserAgreement();
  }

  /** Hides the start picture of the Android app. Does nothing on iOS. */
  static hideSplash(): void {
    callApp({ Android: ['AppActivity', 'hideSplash'] });
  }

  static hideStatusBar(): void {
    sendToApp('hideStatusBar');
  }
}

native.app = NativeManager satisfies NativeApp;
