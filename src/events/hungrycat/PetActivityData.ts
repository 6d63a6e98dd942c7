import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** The part of the save for the hungry cat. The points of the cat's pass are stored separately. */
export class PetActivityData extends savedRecord(pb.PetActivityDataSchema, {
  /** ID of the event run that this record belongs to. */
  activityId: '',
  /**
   * Points in a pool that the player cannot see. They influence when fish, orders of the cat and vans appear. Can be
   * negative.
   */
  scorePool: 0,
  /** Unix time in seconds of the last attempt to add the daily points. */
  lastSendTs: 0,
  /** True if the player has received the first fish of this event run, which is free and guaranteed. */
  hadGift: false,
}) {}
