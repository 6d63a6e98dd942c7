import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the dream path, which everybody walks once. */
export class DreamData extends savedRecord(pb.UserDreamActivityDataSchema, {
  /** Stars earned since the path began. */
  value: 0,
  /** The second in which it began; 0 before that. */
  joinTimes: 0,
  /** It is over, and everything is paid. */
  hadSettle: false,
  /** The player knows what it is about. */
  hadShowView: false,
  /** The rows of the gifts that were taken. */
  rewardedNodes: [],
  /** The page has opened by itself so many times today. */
  todayShowViewTimes: 0,
}) {}
