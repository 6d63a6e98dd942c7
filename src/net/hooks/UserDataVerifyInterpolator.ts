import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import { showPrompt } from '../prompt';
import { Interpolator } from './Interpolator';

/** Asks the player to restart the game if the server could not verify a request. */
export class UserDataVerifyInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    if (this.request.response?.errorCode !== EnErrorCode.CODE_DATA_VERIFY_FAIL) return;
    showPrompt('网络异常，请重新登录', '确认', () => PlatformManager.instance.platform?.restartGame());
  }
}
