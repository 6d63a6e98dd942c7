/*
 * Reacts to a single error code and ignores responses with any other.
 */
import { EnErrorCode } from '#schema/apiMsg';
import { showMaintenance } from '../showMaintenance';
import { Interpolator } from './Interpolator';

/** Calls `showMaintenance` if the server is closed. */
export class ServerClosedInterpolator extends Interpolator {
  /**
   * With the inherited `true`, `execute` would skip unsuccessful responses before this check.
   */
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    if (this.request.response?.errorCode === EnErrorCode.CODE_SERVER_CLOSED) showMaintenance();
  }
}
