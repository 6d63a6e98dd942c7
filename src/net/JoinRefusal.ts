import { Entry } from '#framework/Entry';
import { ports } from '#framework/host/ports';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { TipsType } from '#platform/front/TipsType';
import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import { askToRestart } from './connectionTips';
import type { MatchmakingError } from './ports';
import { showOrReplace } from './prompt';
import { showMaintenance } from './showMaintenance';

/** Error of a refused login. The player has already seen the reason. */
export class LoginRefusedError extends Error {
  override readonly name = 'LoginRefusedError';
}

/** True if the player has already seen the reason for this error. Show no other message then. */
export const isShownToPlayer = (error: unknown): boolean =>
  error instanceof LoginRefusedError || (error instanceof Error && error.cause instanceof LoginRefusedError);

const UNKNOWN_ACCOUNT: readonly number[] = [
  EnErrorCode.CODE_INVALID_USER,
  EnErrorCode.CODE_INVALID_TOKEN,
  EnErrorCode.CODE_WX_AUTH_FAIL,
];

export const isAccountUnknown = ({ code = 0 }: MatchmakingError): boolean => UNKNOWN_ACCOUNT.includes(code);

const restart = (): void => void PlatformManager.instance.platform?.restartGame();

const showReason = (window: BaseViewController | undefined, reason: unknown): void =>
  showOrReplace(window, reason, () => askToRestart('', '游戏已停止，请重新进入', '重新进入'));

/**
 * Shows the player why the server has refused a login or reconnect. If there is no window for this error, does nothing
 * and returns undefined. If the window cannot be loaded, asks the player to restart the game, which then shows the reason.
 */
export function showRefusal({ code, message }: MatchmakingError): LoginRefusedError | undefined {
  const tips = Entry.getController('LoginTipsViewController');
  const prompt = Entry.getController('LoginBanPromptViewController');
  switch (code) {
    case EnErrorCode.CODE_SERVER_CLOSED:
      if (!showMaintenance()) return undefined;
      break;
    case EnErrorCode.CODE_ACCOUNT_IS_BAN:
      showReason(tips, [TipsType.AccountDiabled, message]);
      break;
    case EnErrorCode.CODE_BAN_LOGIN:
      showReason(tips, TipsType.Platform);
      break;
    case EnErrorCode.CODE_INVALID_PB_VERSION:
    case EnErrorCode.CODE_CLIENT_NEED_HOT_UPDATE:
      // A restart does not update an app.
      showReason(tips, [TipsType.pbVersionLow, undefined, ports.runtime.isNative ? undefined : restart]);
      break;
    case EnErrorCode.CODE_ACCOUNT_AUTO_BAN:
      showReason(prompt, message);
      break;
    default:
      return undefined;
  }
  return new LoginRefusedError(message);
}
