/*
 * Holds the player's notification choices as a reward flag and three separate id lists, and copies
 * them to and from the save.
 */
import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';

/** Part 14 of the save: which kinds of notifications the player has allowed. */
export class UserSubscribeDataModel implements ISerializationModel<pb.UserSubscribeData> {
  gotSubscribeReward = false;
  subscribeIds: number[] = [];
  longTimeSubscribeIds: number[] = [];
  alwaysCancelSubscribeIds: number[] = [];

  serialization(): pb.UserSubscribeData {
    // The lists are copied, so later changes to the fields do not reach a message that was already
    // built.
    return create(pb.UserSubscribeDataSchema, {
      gotSubscribeReward: this.gotSubscribeReward,
      subscribeIds: [...this.subscribeIds],
      longTimeSubscribeIds: [...this.longTimeSubscribeIds],
      alwaysCancelSubscribeIds: [...this.alwaysCancelSubscribeIds],
    });
  }

  deserialization(message: pb.UserSubscribeData | undefined): this {
    // Without saved data the present values stay. Otherwise each list is replaced, not merged.
    if (!message) return this;
    this.gotSubscribeReward = message.gotSubscribeReward ?? false;
    this.subscribeIds = [...message.subscribeIds];
    this.longTimeSubscribeIds = [...message.longTimeSubscribeIds];
    this.alwaysCancelSubscribeIds = [...message.alwaysCancelSubscribeIds];
    return this;
  }
}
