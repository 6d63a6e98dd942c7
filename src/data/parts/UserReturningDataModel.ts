import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../ISerializationModel';

/** Part 21 of the save: the welcome-back round of a returning player. */
export class UserReturningDataModel implements ISerializationModel<pb.UserReturningData> {
  /** Rewards taken in this round. */
  signinDays = 0;
  signinTime = 0;
  /** A round is running. */
  initiate = false;

  serialization(): pb.UserReturningData {
    const { signinDays, signinTime, initiate } = this;
    return create(pb.UserReturningDataSchema, { signinDays, signinTime, initiate });
  }

  deserialization(message: pb.UserReturningData | undefined): this {
    this.signinDays = message?.signinDays ?? 0;
    this.signinTime = message?.signinTime ?? 0;
    this.initiate = message?.initiate ?? false;
    return this;
  }
}
