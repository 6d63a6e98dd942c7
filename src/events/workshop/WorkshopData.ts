import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the workshop. */
export class WorkshopData extends savedRecord(pb.WorkshopDataSchema, {
  /** The run of the event to which this belongs. */
  activityId: '',
  /** The player has seen the invitation. */
  isParticipated: false,
  // From here on the quarters of an hour with timed orders.
  state: 0,
  taskId: '',
  taskLoadTime: 0,
  taskStartTime: 0,
  taskCompleteTimes: 0,
  dayShareCount: 0,
  dayTaskOpenCount: 0,
  rewardDatas: [],
}) {}
