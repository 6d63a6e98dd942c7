import { Entry } from '#framework/Entry';
import { native } from '../nativeApp';
import { PlatformManager } from '../PlatformManager';
import { PrivacyType } from './PrivacyType';

/**
 * Opens the user agreement or the privacy policy. Depending on the runtime, this is a page of the store, a page of the
 * publisher, or a text in the game.
 */
export function showLegalPage(type: PrivacyType): void {
  const isPolicy = type === PrivacyType.PRIVACY;
  if (native.app?.hasStorePages) {
    if (isPolicy) native.app.showProivacy();
    else native.app.showUserAgreement();
    return;
  }
  const { platform } = PlatformManager.instance;
  const url = isPolicy ? platform?.kwendoPrivacyURL() : platform?.kwendoUserURL();
  if (platform?.useKwendoPrivacy() && url) platform.openPage(url);
  else Entry.getController('PrivacyDetailViewController')?.showView(type);
}
