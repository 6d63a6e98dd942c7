import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';
import { INITIAL_LOOP_RECORD } from '../looporder/LoopEvent';

/** The part of the save for the workshop event. */
export class WorkshopData extends savedRecord(pb.WorkshopDataSchema, {
  /** ID of the event run that this record belongs to. */
  activityId: '',
  /** True if the player has closed the opening page. */
  isParticipated: false,
  ...INITIAL_LOOP_RECORD,
}) {}
