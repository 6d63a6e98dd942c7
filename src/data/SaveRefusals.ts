import { Logger } from '#framework/Logger';
import { trackEvent } from '#framework/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import { showPrompt } from '#net/prompt';
import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import type { UploadOutcome } from './SaveServer';

const TEXT = 'UI_save_version_low';
/** So many refusals in a row mean that this game and the server have lost each other for good. */
const HOPELESS = 8;

/** Watches how uploads end, and sends the player to a fresh start when there is no use in going on. */
export class SaveRefusals {
  private count = 0;

  take({ succeeded, code, message }: UploadOutcome): void {
    if (succeeded) {
      this.count = 0;
      return;
    }
    if (code === undefined) return;
    Logger.error(`Sync user data to cloud failed: ${message}.`);
    if (code === EnErrorCode.CODE_INVALID_TOKEN) leave();
    if (code === EnErrorCode.CODE_INVALID_USER_DATA_VERSION && ++this.count >= HOPELESS) offerRestart();
  }
}

function leave(): void {
  const exit = () => PlatformManager.instance.platform?.exitGame();
  if (TipsManager.instance) TipsManager.instance.show(TEXT, [], exit);
  else exit();
}

function offerRestart(): void {
  trackEvent('save_version_low');
  showPrompt(TEXT, '确认', () => PlatformManager.instance.platform?.restartGame());
}
