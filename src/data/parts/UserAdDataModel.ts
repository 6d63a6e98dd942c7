import { create } from '@bufbuild/protobuf';
import { packNumber } from '#config/packNumber';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';
import { unsentPlay } from '../sync/unsentPlay';

/**
 * Part 13 of the save: the number of rewarded videos that the player has watched or skipped today, for each button that
 * offers them.
 */
export class UserAdDataModel implements ISerializationModel<pb.UserAdData> {
  private readonly adCountMap = new Map<number, number>();

  getAdNumBySpot(spot: number): number {
    return this.adCountMap.get(spot) ?? 0;
  }

  addAdNumBySpot(spot: number, count = 1): void {
    this.adCountMap.set(spot, this.getAdNumBySpot(spot) + count);
    unsentPlay.recordAction();
  }

  getAllSpotNum(): number {
    return [...this.adCountMap.values()].reduce((sum, count) => sum + count, 0);
  }

  /** `videosADay` minus the number of today's videos. It can be negative. */
  getVideoSurplus(): number {
    return packNumber('videosADay') - this.getAllSpotNum();
  }

  clearAllSpotNum(): void {
    for (const spot of this.adCountMap.keys()) this.adCountMap.set(spot, 0);
  }

  serialization(): pb.UserAdData {
    return create(pb.UserAdDataSchema, { adMap: [...this.adCountMap].map(([type, value]) => ({ type, value })) });
  }

  deserialization(message: pb.UserAdData | undefined): this {
    for (const { type = 0, value = 0 } of message?.adMap ?? []) this.adCountMap.set(type, value);
    return this;
  }
}
