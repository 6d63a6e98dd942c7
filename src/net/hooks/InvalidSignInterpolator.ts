import { Logger } from '#framework/Logger';
import { EnErrorCode } from '#schema/apiMsg';
import { services } from '../ports';
import { Interpolator } from './Interpolator';

/** Server and client no longer agree on the save: the server's counts. */
export class InvalidSignInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    if (this.request.response?.errorCode !== EnErrorCode.CODE_INVALID_SYNC_STATE) return;
    services.save
      ?.requestLatestUserData(true)
      .catch((error) => Logger.warn('The save could not be fetched after it went out of step.', error));
  }
}
