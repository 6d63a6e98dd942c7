import { buildSettings } from '#platform/buildSettings';
import { type NativeApp, native } from '#platform/nativeApp';
import { callApp, isAndroid, tellApp, textOf } from '../app';
import { DnNative } from './DnNative';
import { NBNative } from './NBNative';

const utils = (method: string) => ({ Android: ['Utils', method] }) as const;

/** Stores that show the agreement and the policy themselves. */
const STORE_PAGES: Readonly<Record<string, { showUserAgreement(): void; showPrivacy(): void }>> = {
  DN: { showUserAgreement: () => DnNative.showUserAgreement(), showPrivacy: () => DnNative.shwoProivacy() },
  nb: NBNative,
};

/** Knows which store this build was made for, and its pages. */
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

  /** On iOS it goes by itself. */
  static hideSplash(): void {
    callApp({ Android: ['AppActivity', 'hideSplash'] });
  }

  static hideStatusBar(): void {
    tellApp('hideStatusBar');
  }
}

native.app = NativeManager satisfies NativeApp;
