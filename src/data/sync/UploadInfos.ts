import type * as pb from '#schema/pb';
import type { PartBytes } from '../models/saveBytes';

/** Data of one upload. It is needed again when the result arrives. */
export interface UploadInfos {
  /** All parts of the save, as they were encoded for this upload. */
  readonly userDataTagMap: PartBytes;
  /** The same parts without the login time that identifies the upload. */
  readonly snapshot: PartBytes;
  /** Contains only the changed parts. */
  readonly upUserData: pb.UserData;
  /** Numbers of the changed parts. */
  readonly validDataKeyNO: number[];
  readonly version: number;
  readonly preVersion: number | undefined;
  /** Digest of the latest server save that this device knows. `sign` is the digest of the uploaded save. */
  readonly preSign: string;
  readonly sign: string;
  readonly maxPbFieldId: number;
  /** Number of player actions from the start of the game until this upload. */
  readonly actionCount: number;
}
