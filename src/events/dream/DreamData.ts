import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** The saved data of the dream path, an event that a player gets at most once. */
export class DreamData extends savedRecord(pb.UserDreamActivityDataSchema, {
  /** Stars that the player has earned during the event. */
  value: 0,
  /** Unix time in seconds when the event started for the player. 0 before that. */
  joinTimes: 0,
  /** True if `settle()` has run: the event is over, and all gifts that were reached have been granted. */
  hadSettle: false,
  /** True if the player has seen the invitation, or the end of the event. */
  hadShowView: false,
  /** Ids of the gifts that the player has received. */
  rewardedNodes: [],
  /** Number of times that the page has opened as a reminder today. */
  todayShowViewTimes: 0,
}) {}
