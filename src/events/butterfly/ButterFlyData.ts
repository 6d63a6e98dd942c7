import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the butterflies. */
export class ButterFlyData extends savedRecord(pb.ButterFlyDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  scorePool: 0,
  /** When the last frenzy began, and when the last coloured butterfly came. */
  lastBingeTs: 0,
  lastColorTs: 0,
  /** The first butterfly of the run was given. */
  send: false,
  /** Only balloons run away. */
  runAwayTimes: 0,
}) {}
