import { boardRecord } from '#activity/kit/boardRecord';
import { ChefBoardData } from '#board/data/ChefBoardData';
import { UnclaimedData } from '#data/parts/UnclaimedData';
import { type FieldsOf, savedRecord } from '#data/savedRecord';
import { make } from '#schema/codec';
import { LimitedTaskDataSchema, type UserChefData, UserChefDataSchema } from '#schema/pb';
import { NO_RUN } from '../looporder/LoopEvent';

/** The kitchen's timed runs. */
export class ChefLimitedTaskData extends savedRecord(LimitedTaskDataSchema, NO_RUN) {}

/** What the save remembers of the cooking contest, with the kitchen and all that lies there. */
export class ChefData extends boardRecord(
  UserChefDataSchema,
  {
    activityId: '',
    /** The player has been in the kitchen. */
    participatedIn: false,
    /** He has closed the invitation after the end. */
    hadSettle: false,
    /** The tier of the exchange that fills now, and what lies in it. */
    exchangeId: '',
    powerConsume: 0,
    /** Bubbles that have ended in the kitchen: the first ones open for nothing. */
    bubbleTimes: 0,
    /** The invitation was seen. */
    autoShow: false,
    /** The power that was left at the end is counted. */
    hadPowerConvert: false,
    /** So much of it waits to become stars, also from an earlier run. */
    powerLeft: 0,
    // Live in the three objects below; here as they are stored.
    machines: [],
    unclaimedDatas: [],
    limitedTaskData: make(LimitedTaskDataSchema, {}),
  },
  () => new ChefBoardData(),
) {
  /** What waits for a free cell; there as early as the board itself. */
  declare unclaimedItemData: UnclaimedData;
  declare timedRuns: ChefLimitedTaskData;

  get boardData(): ChefBoardData {
    return this.board;
  }

  override startAfresh(first?: Partial<FieldsOf<typeof UserChefDataSchema>>): void {
    super.startAfresh(first);
    this.unclaimedItemData = new UnclaimedData();
    this.timedRuns = new ChefLimitedTaskData();
  }

  override serialization(): UserChefData {
    return Object.assign(super.serialization(), {
      machines: this.board.serializationMachineDatas(),
      unclaimedDatas: this.unclaimedItemData.serialization(),
      limitedTaskData: this.timedRuns.serialization(),
    });
  }

  override deserialization(message: UserChefData | undefined): this {
    super.deserialization(message);
    this.unclaimedItemData.initWithDatas(message?.unclaimedDatas ?? []);
    this.board.initMachineDataWithCache(message?.machines);
    this.timedRuns.deserialization(message?.limitedTaskData);
    return this;
  }
}
