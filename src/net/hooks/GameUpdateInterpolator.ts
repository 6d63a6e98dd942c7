import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import { showPrompt } from '../prompt';
import { Interpolator } from './Interpolator';

/** Asks the player to restart the game if the server requires a newer version. */
export class GameUpdateInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    if (this.request.response?.errorCode !== EnErrorCode.CODE_CLIENT_NEED_HOT_UPDATE) return;
    showPrompt('游戏有新内容发布啦，重启游戏获得。', '立即获得', () => PlatformManager.instance.platform?.exitGame());
  }
}
