import type { UploadRecord, UploadRequest } from '#net/ports';
import type * as pb from '#schema/pb';

/** Result of an upload. If it failed without a response, `code` is undefined. */
export interface UploadOutcome {
  readonly succeeded: boolean;
  readonly code?: number;
  readonly message?: string;
}

/** Connection between the save and the server. */
export interface SaveServer {
  /**
   * Uploads the save. `prepare` adds the save to the request, directly before the request is sent. While the game is in
   * the background, only `urgent` uploads are sent.
   */
  uploadSave(prepare: (request: UploadRequest) => UploadRecord, urgent?: boolean): Promise<UploadOutcome>;
  /** Resolves with undefined if the response contains no save. Rejects if there is no response. */
  fetchSave(): Promise<pb.NsUserData | undefined>;
  fetchConfig(): Promise<pb.NsGameConfig | undefined>;
  setAccount(userId: string, token: string): void;
}
