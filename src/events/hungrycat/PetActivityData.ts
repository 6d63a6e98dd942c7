import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the hungry cat; its meals are points of its pass. */
export class PetActivityData extends savedRecord(pb.PetActivityDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  /** Filled by energy, emptied by fish, orders and vans; may fall below zero. */
  scorePool: 0,
  /** When the day's points were given. */
  lastSendTs: 0,
  /** The first fish of the run has come; it is certain and costs nothing. */
  hadGift: false,
}) {}
