import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';
import { JackpotType } from './GoddessDayArg';

/** The saved data of the wheel. */
export class GoddessDayData extends savedRecord(pb.GoddessDayDataSchema, {
  /** Id of the event run that the data belongs to. */
  activityId: '',
  participate: false,
  /** Energy that counts for the next shell. `shellTragetScore` is the energy needed for it. */
  shellScore: 0,
  shellTragetScore: 0,
  /** The won fields that have a cooldown, each with the time at which it was won. */
  items: [],
  /** The latest results, the newest first. */
  results: [],
  /** The ring of the next spin. */
  curTier: JackpotType.Normal,
  /** Number of conches that were not exchanged for a large prize yet. `coral` is the same for corals. */
  conch: 0,
  coral: 0,
  /**
   * Ids of the fields on the outer ring, in their order. The next two lists contain those of the middle and inner ring.
   */
  outModelIds: [],
  middleModelIds: [],
  innerModelIds: [],
  /** True if the remaining shells were exchanged for energy. */
  closedEndView: false,
  /** How often the player has claimed shells for a video today. */
  videoAdNumber: 0,
  /** True if the player has seen the tutorial that leads to the wheel, in this event run or an earlier one. */
  isCheckedFirstGuide: false,
}) {
  beginRun(activityId: string): void {
    const { isCheckedFirstGuide } = this;
    this.startAfresh({ activityId, isCheckedFirstGuide });
  }
}
