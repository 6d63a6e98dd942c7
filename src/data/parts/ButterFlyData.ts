import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../ISerializationModel';

/** The progress of the butterfly event, and of the balloon event, which keeps the same things. */
export class ButterFlyData implements ISerializationModel<pb.ButterFlyData> {
  activityId = '';
  score = 0;
  lastBingeTimestamp = 0;
  lastColorfulTimestamp = 0;
  /** The event's one-off delivery was made. */
  send = false;
  runAwayTimes = 0;

  serialization(): pb.ButterFlyData {
    return create(pb.ButterFlyDataSchema, {
      activityId: this.activityId,
      scorePool: this.score,
      lastBingeTs: this.lastBingeTimestamp,
      lastColorTs: this.lastColorfulTimestamp,
      send: this.send,
      runAwayTimes: this.runAwayTimes,
    });
  }

  deserialization(message: pb.ButterFlyData | undefined): this {
    this.activityId = message?.activityId ?? '';
    this.score = message?.scorePool ?? 0;
    this.lastBingeTimestamp = message?.lastBingeTs ?? 0;
    this.lastColorfulTimestamp = message?.lastColorTs ?? 0;
    this.send = message?.send ?? false;
    this.runAwayTimes = message?.runAwayTimes ?? 0;
    return this;
  }
}
