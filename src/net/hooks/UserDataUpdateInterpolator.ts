import { NsUserDataSchema } from '#schema/pb';
import { services } from '../ports';
import { Interpolator } from './Interpolator';

/** Applies changes that the server has made to the save. */
export class UserDataUpdateInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    const part = this.request.response?.takeResponsePart(NsUserDataSchema);
    if (!this.request.isSuccess || !part?.isSuccess) return;
    // The feature that has sent the request shows the result itself.
    services.save?.updateLatestUserData(part.content, false);
  }
}
