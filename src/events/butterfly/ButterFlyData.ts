import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

export class ButterFlyData extends savedRecord(pb.ButterFlyDataSchema, {
  /** Id of the event run to which this data belongs. */
  activityId: '',
  scorePool: 0,
  /** Unix time in seconds when the last frenzy began, 0 if there was none. */
  lastBingeTs: 0,
  /** Unix time in seconds when a merge last brought a coloured butterfly, 0 if none did. */
  lastColorTs: 0,
  /**
   * True if a merge has already brought a butterfly in this event run. The first butterfly takes no points from
   * `scorePool`.
   */
  send: false,
  /** Used only by the balloon event, whose data is saved in the same format. */
  runAwayTimes: 0,
}) {}
