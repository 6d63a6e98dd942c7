import { savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

export class JigsawData extends savedRecord(pb.JigsawDataSchema, {
  /** ID of the event run that this record belongs to. */
  activityId: '',
  /** Number of unused pieces of each kind. The number of universal pieces is stored as a resource. */
  blocks: [],
  /** Numbers of the pieces that are placed in the picture. */
  boards: [],
  /** Number of opened boxes since the last one that contained a universal piece. */
  boxGetCount: 0,
}) {}
