import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';

/** Part 26 of the save: the gift boxes that the player opens by watching videos. */
export class UserAdGiftBoxDataModel implements ISerializationModel<pb.UserAdGiftBoxData> {
  refreshTime = 0;
  randomRewards: string[] = [];
  /** Number of offers today. */
  refresCount = 0;
  /** Unix time in seconds at which the offer ends. */
  endShowTime = 0;
  boxs: pb.AdGiftBoxData[] = [];

  serialization(): pb.UserAdGiftBoxData {
    return create(pb.UserAdGiftBoxDataSchema, {
      refreshTime: this.refreshTime,
      randomRewards: [...this.randomRewards],
      refreshCount: this.refresCount,
      endShowTime: this.endShowTime,
      boxs: [...this.boxs],
    });
  }

  deserialization(message: pb.UserAdGiftBoxData | undefined): this {
    this.refreshTime = message?.refreshTime ?? 0;
    this.randomRewards = [...(message?.randomRewards ?? [])];
    this.refresCount = message?.refreshCount ?? 0;
    this.endShowTime = message?.endShowTime ?? 0;
    this.boxs = [...(message?.boxs ?? [])];
    return this;
  }
}
