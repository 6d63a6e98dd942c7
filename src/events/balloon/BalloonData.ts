import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the balloons. */
export class BalloonData extends savedRecord(pb.ButterFlyDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  scorePool: 0,
  /** When the last frenzy began, and when the last naughty balloon came. */
  lastBingeTs: 0,
  lastColorTs: 0,
  /** The first balloon of the run was given. */
  send: false,
  /** How often the naughty balloon has run away since it was caught. */
  runAwayTimes: 0,
}) {}
