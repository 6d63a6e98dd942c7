import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** The part of the save for the event `lover`. Hearts are stored as a resource. */
export class LoverActivityData extends savedRecord(pb.LoverDataSchema, {
  /** ID of the event run that this record belongs to. */
  activityId: '',
  /** True if the remaining hearts have been exchanged for stars. */
  getLoverEndReward: false,
  /** Factor for the hearts of all orders. It does not change during an event run. */
  rate: 0,
}) {}
