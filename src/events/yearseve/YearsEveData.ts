import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** The part of the save for the zodiac event. A `banger` is a firecracker. */
export class YearsEveData extends savedRecord(pb.YearsEveDataSchema, {
  /** ID of the event run that this record belongs to. */
  activityId: '',
  /** Number of firecrackers, including those on the chain. */
  banger: 0,
  /** Number of firecrackers on the chain. */
  finishCount: 0,
  zodiacs: [],
  /** IDs of the unlocked groups of zodiac signs. In other groups, the pictures of the signs are hidden. */
  unlockGroup: [],
  isParticipated: false,
  /**
   * Energy spent since the last firecracker. `tragetScroe` is the energy needed for the next one: a random number, or 0
   * if it was not chosen yet.
   */
  bangerScore: 0,
  tragetScroe: 0,
  hasRefreshDragonGift: false,
  /** Number of completed chains of firecrackers in all event runs. */
  bangerFinishCount: 0,
}) {
  /** Number of firecrackers that are not on the chain yet. */
  get left(): number {
    return Math.max(0, this.banger - this.finishCount);
  }

  /** If the server has exchanged the chain, but its response was lost, the chain in the loaded save is empty. */
  override deserialization(message: pb.YearsEveData | undefined): this {
    super.deserialization(message);
    if (this.finishCount > this.banger) this.finishCount = 0;
    return this;
  }

  /** Resets the record for a new event run. Spent energy and the number of completed chains are kept. */
  beginRun(activityId: string): void {
    const { bangerScore, tragetScroe, bangerFinishCount, hasRefreshDragonGift } = this;
    this.startAfresh({ activityId, bangerScore, tragetScroe, bangerFinishCount, hasRefreshDragonGift });
  }
}
