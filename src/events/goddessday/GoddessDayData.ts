import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';
import { JackpotType } from './GoddessDayArg';

/** What the save remembers of the wheel. */
export class GoddessDayData extends savedRecord(pb.GoddessDayDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  participate: false,
  /** Energy spent since the last shell, and what the next one needs. */
  shellScore: 0,
  shellTragetScore: 0,
  /** When the fields that rest were won. */
  items: [],
  /** The latest prizes, the newest first. */
  results: [],
  /** The ring of the next spin. */
  curTier: JackpotType.Normal,
  /** Treasures that have not yet become a large prize. */
  conch: 0,
  coral: 0,
  /** The fields of the three rings, in their order. */
  outModelIds: [],
  middleModelIds: [],
  innerModelIds: [],
  /** The shells that were left have become energy. */
  closedEndView: false,
  /** Shells for a video, taken today. */
  videoAdNumber: 0,
  /** The player has been shown the way to the wheel, in this run or an earlier one. */
  isCheckedFirstGuide: false,
}) {
  beginRun(activityId: string): void {
    const { isCheckedFirstGuide } = this;
    this.startAfresh({ activityId, isCheckedFirstGuide });
  }
}
