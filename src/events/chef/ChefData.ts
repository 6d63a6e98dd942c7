import { boardRecord } from '#activity/kit/board/boardRecord';
import { ChefBoardData } from '#board/data/ChefBoardData';
import { type FieldsOf, savedRecord } from '#data/models/savedRecord';
import { UnclaimedData } from '#data/parts/UnclaimedData';
import { make } from '#schema/codec';
import { LimitedTaskDataSchema, type UserChefData, UserChefDataSchema } from '#schema/pb';
import { INITIAL_LOOP_RECORD } from '../looporder/LoopEvent';

/** The saved data of the kitchen's timed orders. */
export class ChefLimitedTaskData extends savedRecord(LimitedTaskDataSchema, INITIAL_LOOP_RECORD) {}

/** The saved data of the cooking contest, including the kitchen's board and items. */
export class ChefData extends boardRecord(
  UserChefDataSchema,
  {
    activityId: '',
    /** True if the player has been in the kitchen. */
    participatedIn: false,
    /** True if the player has seen the window with the results after the event. */
    hadSettle: false,
    /**
     * Id of the current tier in `PowerExchange`. In each tier, the player gets energy for the kitchen after spending
     * some energy.
     */
    exchangeId: '',
    /** Energy spent in the current tier. */
    powerConsume: 0,
    /** Number of bubbles that have burst in the kitchen. Opening the first few is free. */
    bubbleTimes: 0,
    /** True if the player has closed the invitation. */
    autoShow: false,
    /** True if the power that was left at the end has been added to `SaveNotes.kitchenEnergy`. */
    hadPowerConvert: false,
    // These three fields are only used in the stored form. In the game, their data is in `board`, `unclaimedItemData`
    // and `timedRuns`.
    machines: [],
    unclaimedDatas: [],
    limitedTaskData: make(LimitedTaskDataSchema, {}),
  },
  () => new ChefBoardData(),
) {
  /**
   * Received items that are not on the board yet. `declare` keeps the value that the constructor of the base class has
   * set.
   */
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
