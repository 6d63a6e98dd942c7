import type { UploadRecord, UploadRequest } from '#net/ports';
import type * as pb from '#schema/pb';

/** How an upload ended: accepted, refused with a code, or without any answer. */
export interface UploadOutcome {
  readonly succeeded: boolean;
  readonly code?: number;
  readonly message?: string;
}

/** What the save asks of the server. */
export interface SaveServer {
  /**
   * Sends the save when its turn comes; `prepare` fills the request just before it leaves. In the background it waits for
   * the player's return, unless it is `urgent`.
   */
  uploadSave(prepare: (request: UploadRequest) => UploadRecord, urgent?: boolean): Promise<UploadOutcome>;
  /** Rejects when there is no answer; none when the answer held no save. */
  fetchSave(): Promise<pb.NsUserData | undefined>;
  fetchConfig(): Promise<pb.NsGameConfig | undefined>;
  /** Every later request names and signs with this account. */
  setAccount(userId: string, token: string): void;
}
