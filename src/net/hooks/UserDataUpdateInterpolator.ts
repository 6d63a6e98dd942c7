import { EnMid, NsUserDataSchema } from '#schema/pb';
import { services } from '../ports';
import { Interpolator } from './Interpolator';

/** The server changed the save while it answered. */
export class UserDataUpdateInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    const part = this.request.response?.takeResponsePart(NsUserDataSchema);
    if (!this.request.isSuccess || !part?.isSuccess) return;
    // Whoever asked for something shows it; nobody has asked for what comes with a mere save.
    services.save?.takeAnsweredSave(part.content, this.request.cmd === EnMid.MID_NC_USER_SAVE_DATA);
  }
}
