import { create } from '@bufbuild/protobuf';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';

export interface DecorateReward {
  readonly type?: pb.EnRewardType;
  readonly itemId?: string;
  /** Duration in seconds. Below 0 if the decoration never expires. */
  readonly amount?: number;
}

const TYPE_BY_REWARD = new Map([
  [pb.EnRewardType.REWARD_TYPE_AVATAR_BOX, pb.EnDecorateType.DECORATE_TYPE_AVATAR_BOX],
  [pb.EnRewardType.REWARD_TYPE_BUSINESS_CARD, pb.EnDecorateType.DECORATE_TYPE_BUSINESS_CARD],
]);

/** The player's avatar frames and profile cards, with the times when they expire. */
export class DecorateList {
  private datas: pb.DecorateData[] = [];

  get all(): readonly pb.DecorateData[] {
    return this.datas;
  }

  ofType(type: pb.EnDecorateType): pb.DecorateData[] {
    return this.datas.filter((data) => data.type === type);
  }

  /** Ids of decorations that have not expired. */
  ownedIds(type: pb.EnDecorateType): readonly string[] {
    const isLeft = ({ endTime = 0 }: pb.DecorateData) => endTime < 0 || endTime > TickManager.timestamp;
    return this.ofType(type)
      .filter(isLeft)
      .map(({ id = '' }) => id);
  }

  /** Adds a decoration, or extends the time of an owned one. Ignores all other rewards. */
  add({ type: rewardType, itemId: id, amount = 0 }: DecorateReward): void {
    const type = rewardType === undefined ? undefined : TYPE_BY_REWARD.get(rewardType);
    if (!type || !id) return;
    const owned = this.datas.find((data) => data.id === id);
    if (!owned) {
      const endTime = amount >= 0 ? TickManager.timestamp + amount : amount;
      this.datas.push(create(pb.DecorateDataSchema, { id, type, endTime }));
      return;
    }
    const endTime = owned.endTime ?? 0;
    // An expired decoration starts again from now. A permanent one does not change.
    if (endTime >= 0) owned.endTime = amount < 0 ? amount : Math.max(endTime, TickManager.timestamp) + amount;
  }

  load(datas: readonly pb.DecorateData[]): void {
    this.datas = [...datas];
  }
}
