import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

export enum HalloweenStatus {
  /** The player has not joined any match yet. */
  NONE = 0,
  /** The player is not in a match at the moment. */
  WAIT_FOR_MATCHING = 1,
  MATCHING = 2,
  FIGHTING = 3,
}

export class HalloweenData extends savedRecord(pb.HalloweenDataSchema, {
  /** ID of the event run that this record belongs to. */
  activityId: '',
  /** True if the player has tapped the button of the opening page, or has joined a match. */
  startViewOpen: false,
  /** Number of the current pot in this event run. 0 for the tutorial pot. */
  joinCnt: 0,
  /** The player's hits on the current pot, including those that the server has not counted yet. */
  score: 0,
  status: HalloweenStatus.NONE,
  /** Number of merges until the next stick. 0 at first, so that the player gets a stick for the first merge. */
  nextMergeCount: 0,
  endViewOpen: false,
}) {}
