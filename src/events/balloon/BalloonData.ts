import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** The saved data of the balloon event. */
export class BalloonData extends savedRecord(pb.ButterFlyDataSchema, {
  /** Id of the event run to which this data belongs. */
  activityId: '',
  scorePool: 0,
  /** Unix time in seconds when the last frenzy began, 0 if there was none. */
  lastBingeTs: 0,
  /** Unix time in seconds when a merge last brought a naughty balloon, 0 if none did. */
  lastColorTs: 0,
  /** True if a merge has already brought a balloon in this event run. The first one costs no points of the pool. */
  send: false,
  /** Number of times that the naughty balloon has escaped since one was last caught. */
  runAwayTimes: 0,
}) {}
