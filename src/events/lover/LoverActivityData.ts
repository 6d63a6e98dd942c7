import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the pavilion's event; the hearts themselves are a resource. */
export class LoverActivityData extends savedRecord(pb.LoverDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  /** The hearts that were left after play have become stars. */
  getLoverEndReward: false,
  /** Hearts for a star; it stays the same for the whole run. */
  rate: 0,
}) {}
