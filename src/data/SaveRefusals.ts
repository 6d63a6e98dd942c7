import { Logger } from '#framework/Logger';
import { trackEvent } from '#framework/trackEvent';
import { EnErrorCode } from '#schema/apiMsg';
import type { UploadOutcome } from './SaveServer';
import { saveRefused } from './saveMoments';

/** So many refusals in a row mean that this game and the server have lost each other for good. */
const HOPELESS = 8;

/** Watches how uploads end and tells when there is no use in going on. */
export class SaveRefusals {
  private count = 0;

  take({ succeeded, code, message }: UploadOutcome): void {
    if (succeeded) {
      this.count = 0;
      return;
    }
    if (code === undefined) return;
    Logger.error(`Sync user data to cloud failed: ${message}.`);
    if (code === EnErrorCode.CODE_INVALID_TOKEN) saveRefused.emit('invalidToken');
    if (code !== EnErrorCode.CODE_INVALID_USER_DATA_VERSION) return;
    this.count += 1;
    if (this.count < HOPELESS) return;
    trackEvent('save_version_low');
    saveRefused.emit('versionTooLow');
  }
}
