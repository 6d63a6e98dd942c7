import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** The saved data of the balloon event, in the format of the butterfly event. */
export class BalloonData extends savedRecord(pb.ButterFlyDataSchema, {
  /** Id of the event run to which this data belongs. */
  activityId: '',
  scorePool: 0,
  /** Unix time in seconds when the last frenzy began, 0 if there was none. */
  lastBingeTs: 0,
  /**
   * Unix time in seconds when a merge last brought a naughty balloon (one that can escape to another item), 0 if none
   * did.
   */
  lastColorTs: 0,
  /**
   * True if a merge has already brought a balloon in this event run. The first balloon takes no points from
   * `scorePool`.
   */
  send: false,
  /** Number of escapes since the player last caught a naughty balloon. */
  runAwayTimes: 0,
}) {}
