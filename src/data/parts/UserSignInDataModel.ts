import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../ISerializationModel';

/** The save's part 24: the days taken in a sign-in event. */
export class UserSignInDataModel implements ISerializationModel<pb.UserSignInData> {
  /** One entry a reward day: its reward was taken. */
  signStates: boolean[] = [];
  activityId = '';

  serialization(): pb.UserSignInData {
    return create(pb.UserSignInDataSchema, { signState: [...this.signStates], activityId: this.activityId });
  }

  deserialization(message: pb.UserSignInData | undefined): this {
    this.signStates = [...(message?.signState ?? [])];
    this.activityId = message?.activityId ?? '';
    return this;
  }
}
