import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import { services } from '../ports';
import { showPrompt } from '../prompt';
import { Interpolator } from './Interpolator';

/** The server is closed for maintenance: the game ends. */
export class ServerClosedInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    // These stores show a notice of their own.
    if (['taptap', 'hykb'].includes(services.nativeChannel?.() ?? '')) return;
    if (this.request.response?.errorCode !== EnErrorCode.CODE_SERVER_CLOSED) return;
    showPrompt('服务器维护中...', '休息一会', () => PlatformManager.instance.platform?.exitGame());
  }
}
