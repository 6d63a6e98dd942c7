import { NsUserDataSchema } from '#schema/pb';
import { services } from '../ports';
import { Interpolator } from './Interpolator';

/** The server changed the save while it answered. */
export class UserDataUpdateInterpolator extends Interpolator {
  protected override readonly skipWhenFailure = false;

  protected onExecute(): void {
    const part = this.request.response?.takeResponsePart(NsUserDataSchema);
    if (this.request.isSuccess && part?.isSuccess) services.save?.takeAnsweredSave(part.content);
  }
}
