import { savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** What the save remembers of the jigsaw. */
export class JigsawData extends savedRecord(pb.JigsawDataSchema, {
  /** The run to which this belongs. */
  activityId: '',
  /** How many of each piece lie beside the picture; the one that fits everywhere is a resource. */
  blocks: [],
  /** Pieces that lie in the picture. */
  boards: [],
  /** Boxes since the last piece that fits everywhere. */
  boxGetCount: 0,
}) {}
