import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

export enum HalloweenStatus {
  /** Has never beaten a pot. */
  NONE = 0,
  /** The last pot is settled, and the next one waits for the player. */
  WAIT_FOR_MATCHING = 1,
  MATCHING = 2,
  FIGHTING = 3,
}

/** What the save remembers of the pots. */
export class HalloweenData extends savedRecord(pb.HalloweenDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  /** The player has entered, through the invitation or by himself. */
  startViewOpen: false,
  /** The round, as the server counts it. 0 for the very first pot, which only guides. */
  joinCnt: 0,
  /** The player's hits in this round, also those of which the server has not heard. */
  score: 0,
  status: HalloweenStatus.NONE,
  /** Merges until the next stick. */
  nextMergeCount: 0,
  endViewOpen: false,
}) {}
