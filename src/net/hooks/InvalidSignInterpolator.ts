import { Logger } from '#framework/host/Logger';
import { EnErrorCode } from '#schema/apiMsg';
import { services } from '../ports';
import { Interpolator } from './Interpolator';

/**
 * Fetches the server save if the server has refused the save of this device (`CODE_INVALID_SYNC_STATE`). Then uploads
 * again, unless the refused save was already based on the server save.
 */
export class InvalidSignInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    if (this.request.response?.errorCode !== EnErrorCode.CODE_INVALID_SYNC_STATE) return;
    const { save } = services;
    save
      ?.requestLatestUserData(true)
      .then((isNew) => isNew && save.sync())
      .catch((error) =>
        Logger.warn('The server save could not be fetched after the server had refused the local one.', error),
      );
  }
}
