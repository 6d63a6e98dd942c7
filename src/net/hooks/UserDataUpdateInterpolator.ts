import { EnMid, NsUserDataSchema } from '#schema/pb';
import { services } from '../ports';
import { Interpolator } from './Interpolator';

/** Applies changes that the server has made to the save. */
export class UserDataUpdateInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    const part = this.request.response?.takeResponsePart(NsUserDataSchema);
    if (!this.request.isSuccess || !part?.isSuccess) return;
    // After an upload, the rest of the game is informed about the changes. After other requests, the feature that has
    // sent the request shows the result itself.
    services.save?.applyResponseSave(part.content, this.request.cmd === EnMid.MID_NC_USER_SAVE_DATA);
  }
}
