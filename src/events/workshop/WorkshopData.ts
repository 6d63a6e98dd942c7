import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';
import { NO_RUN } from '../looporder/LoopEvent';

/** What the save remembers of the workshop. */
export class WorkshopData extends savedRecord(pb.WorkshopDataSchema, {
  /** The run of the event to which this belongs. */
  activityId: '',
  /** The player has seen the invitation. */
  isParticipated: false,
  ...NO_RUN,
}) {}
