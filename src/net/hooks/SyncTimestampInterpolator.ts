import { TickManager } from '#framework/TickManager';
import { Interpolator } from './Interpolator';

/** The game lives in the server's time. */
export class SyncTimestampInterpolator extends Interpolator {
  protected onExecute(): void {
    const serverTime = this.request.response?.serverTime ?? 0;
    if (serverTime > 0) TickManager.syncTimestamp(serverTime);
  }
}
