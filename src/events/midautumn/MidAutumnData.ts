import { boardRecord } from '#activity/kit/boardRecord';
import { MiniBoardData } from '#board/data/MiniBoardData';
import { UnclaimedData } from '#data/parts/UnclaimedData';
import type { FieldsOf } from '#data/savedRecord';
import { type UserMiniBoardData, UserMiniBoardDataSchema } from '#schema/pb';

/** What the save remembers of the mini board. */
export class MidAutumnData extends boardRecord(
  UserMiniBoardDataSchema,
  {
    activityId: '',
    participatedIn: false,
    /** The next thing for the bag, and the merges that it still takes. */
    nextItemId: '',
    nextMergeCount: 0,
    /** The bag as it is stored. */
    unclaimedDatas: [],
    /** How often the best thing was handed in. */
    getRewardCount: 0,
    /** The gifts that were left on the board are paid. */
    endRewarded: false,
    /** When the fuse has burnt down; 0 before the first firecracker hangs, -1 when none is left. */
    bangerBoomOverTime: 0,
    /** The firecracker that hangs: stage and place, "0_0". */
    curBangerIdentity: '',
  },
  () => new MiniBoardData(),
) {
  /** Things that wait for the board; there as early as the board itself. */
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
