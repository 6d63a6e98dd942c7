import { TickManager } from '#framework/time/TickManager';
import { Interpolator } from './Interpolator';

/** Sets the game clock to the server time. */
export class SyncTimestampInterpolator extends Interpolator {
  protected onExecute(): void {
    const serverTime = this.request.response?.serverTime ?? 0;
    if (serverTime > 0) TickManager.syncTimestamp(serverTime);
  }
}
