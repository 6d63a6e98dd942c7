import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the zodiac prayer. */
export class YearsEveData extends savedRecord(pb.YearsEveDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  /** Bangers held, with those that hang on the whip. */
  banger: 0,
  /** Bangers on the whip. */
  finishCount: 0,
  zodiacs: [],
  /** Groups whose signs the player knows. */
  unlockGroup: [],
  isParticipated: false,
  /** Energy spent since the last banger, and what the next one takes; 0 until that is drawn. */
  bangerScore: 0,
  tragetScroe: 0,
  hasRefreshDragonGift: false,
  /** Whips burst in all runs together. */
  bangerFinishCount: 0,
}) {
  /** Bangers in hand. */
  get left(): number {
    return Math.max(0, this.banger - this.finishCount);
  }

  /** What was spent on the next banger stays, as the whips of a lifetime do. */
  beginRun(activityId: string): void {
    const { bangerScore, tragetScroe, bangerFinishCount, hasRefreshDragonGift } = this;
    this.startAfresh({ activityId, bangerScore, tragetScroe, bangerFinishCount, hasRefreshDragonGift });
  }
}
