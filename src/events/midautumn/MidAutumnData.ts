import { boardRecord } from '#activity/kit/board/boardRecord';
import { MiniBoardData } from '#board/data/MiniBoardData';
import type { FieldsOf } from '#data/models/savedRecord';
import { UnclaimedData } from '#data/parts/UnclaimedData';
import { type UserMiniBoardData, UserMiniBoardDataSchema } from '#schema/pb';

/** The part of the save for the mini board. */
export class MidAutumnData extends boardRecord(
  UserMiniBoardDataSchema,
  {
    activityId: '',
    participatedIn: false,
    /** ID of the next item for the bag, and number of merges until the player gets it. */
    nextItemId: '',
    nextMergeCount: 0,
    /** Items in the bag, in the format of the save. The game uses `bag`. */
    unclaimedDatas: [],
    /** How often the top item was handed in. */
    getRewardCount: 0,
    /** True if the remaining gifts have been granted after the end of play. */
    endRewarded: false,
    /** Unix time in seconds when the firecracker can burst. 0 before the first one, -1 if there is none left. */
    bangerBoomOverTime: 0,
    /** Stage and index of the current firecracker, such as "0_0". */
    curBangerIdentity: '',
  },
  () => new MiniBoardData(),
) {
  /** Items in the bag. Created together with the record. */
  declare bag: UnclaimedData;

  override startAfresh(first?: Partial<FieldsOf<typeof UserMiniBoardDataSchema>>): void {
    super.startAfresh(first);
    this.bag = new UnclaimedData();
  }

  override serialization(): UserMiniBoardData {
    return Object.assign(super.serialization(), { unclaimedDatas: this.bag.serialization() });
  }

  override deserialization(message: UserMiniBoardData | undefined): this {
    super.deserialization(message);
    this.bag.initWithDatas(message?.unclaimedDatas ?? []);
    return this;
  }
}
