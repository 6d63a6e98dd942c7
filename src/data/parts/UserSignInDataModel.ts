import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';

/** Part 24 of the save: the claimed rewards of a sign-in event. */
export class UserSignInDataModel implements ISerializationModel<pb.UserSignInData> {
  /** One entry for each day. True if its reward was claimed. */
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
