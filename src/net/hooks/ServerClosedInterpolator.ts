import { EnErrorCode } from '#schema/apiMsg';
import { showMaintenance } from '../showMaintenance';
import { Interpolator } from './Interpolator';

/** Tells the player that the server is closed for maintenance. */
export class ServerClosedInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    if (this.request.response?.errorCode === EnErrorCode.CODE_SERVER_CLOSED) showMaintenance();
  }
}
