import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { TipsManager } from '#framework/views/TipsManager';
import { showPrompt } from '#net/prompt';
import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import type { UploadOutcome } from './SaveServer';

const VERSION_LOW_TEXT = 'UI_save_version_low';
/** Number of refused uploads in a row after which the player is asked to restart the game. */
const MAX_REFUSALS = 8;
const CLOSED_ACCOUNT_CODES: readonly number[] = [
  EnErrorCode.CODE_ACCOUNT_IS_BAN,
  EnErrorCode.CODE_ACCOUNT_AUTO_BAN,
  EnErrorCode.CODE_BAN_LOGIN,
];
/** The hooks in src/net handle these codes, so `SaveRefusals` shows no message for them. */
const CODES_SHOWN_BY_HOOKS: readonly number[] = [
  EnErrorCode.CODE_SERVER_CLOSED,
  EnErrorCode.CODE_CLIENT_NEED_HOT_UPDATE,
  EnErrorCode.CODE_DATA_VERIFY_FAIL,
];

/** Counts refused uploads, and shows messages about them to the player. */
export class SaveRefusals {
  private count = 0;
  private isClosed = false;

  handleOutcome({ succeeded, code, message }: UploadOutcome): void {
    if (succeeded) {
      this.count = 0;
      return;
    }
    if (code === undefined || this.isClosed) return;
    Logger.error(`Sync user data to cloud failed: ${message}.`);
    if (code === EnErrorCode.CODE_INVALID_TOKEN) exitWithTip();
    else if (CLOSED_ACCOUNT_CODES.includes(code)) this.showAccountClosed();
    else if (!CODES_SHOWN_BY_HOOKS.includes(code)) this.countRefusal(code);
  }

  /** Asks the player to restart the game. The login then shows the exact reason. */
  private showAccountClosed(): void {
    this.isClosed = true;
    showPrompt('UI_account_disabled', '确认', restart);
  }

  /**
   * Tells the player about repeated refusals, because the latest progress exists only on this device and would be
   * missing on another one.
   */
  private countRefusal(code: number): void {
    this.count++;
    if (code === EnErrorCode.CODE_INVALID_USER_DATA_VERSION && this.count >= MAX_REFUSALS) offerRestart();
    else if (this.count === MAX_REFUSALS)
      Entry.getController('CommonViewController')?.showTip('UI_save_refused', restart, () => {}, 'UI_enter_again');
  }
}

const restart = (): void => void PlatformManager.instance.platform?.restartGame();

function exitWithTip(): void {
  const exit = () => PlatformManager.instance.platform?.exitGame();
  if (TipsManager.instance) TipsManager.instance.show(VERSION_LOW_TEXT, [], exit);
  else exit();
}

function offerRestart(): void {
  trackEvent('save_version_low');
  showPrompt(VERSION_LOW_TEXT, '确认', restart);
}
