/*
 * Copies two purchase switches from a successful version config response into
 * `services.purchases`, if that service is set.
 */
import { NsGameVersionConfigSchema } from '#schema/pb';
import { services } from '../ports';
import { Interpolator } from './Interpolator';

/** Applies the server's settings for purchases. */
export class GameVersionInterpolator extends Interpolator {
  protected onExecute(): void {
    const part = this.request.response?.takeResponsePart(NsGameVersionConfigSchema);
    if (!part?.isSuccess || !services.purchases) return;
    // The comparison with true turns an unset field into false.
    services.purchases.serverPayFlag = part.content.enableIap === true;
    services.purchases.hasFirstFree = part.content.enableFirstBuyPowerFree === true;
  }
}
