import type * as pb from '#schema/pb';
import type { PartBytes } from './saveBytes';

/** One upload of the save: what it carries, and what the books must know of it when its outcome arrives. */
export interface UploadInfos {
  /** Every part as it was encoded for this upload. */
  readonly userDataTagMap: PartBytes;
  /** The save with the changed parts only. */
  readonly upUserData: pb.UserData;
  /** The field numbers of those parts. */
  readonly validDataKeyNO: number[];
  readonly version: number;
  readonly preVersion: number | undefined;
  /** Digests of the save that the server is believed to hold, and of this one. */
  readonly preSign: string;
  readonly sign: string;
  readonly maxPbFieldId: number;
}
