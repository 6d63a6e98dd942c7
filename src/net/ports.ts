import type { UserType } from '#framework/constants/GameEnum';
import type * as pb from '#schema/pb';
import type { SingleRoomState } from './SingleRoomState';

/** Error of a failed login or reconnect. `code` is the server's error code, if it has sent one. */
export interface MatchmakingError {
  readonly code?: number;
  readonly message: string;
}

/** Connection to a server room, provided by the Colyseus library. */
export interface RoomLink {
  readonly id: string;
  readonly sessionId: string;
  /** Token for a reconnect to this session. Secret, because it gives access to the account. Never log it. */
  readonly reconnectionToken: string;
  readonly isOpen: boolean;
  /** Calls `listener` with a new copy of the state after each change, and at once if a state exists. */
  onStateChange(listener: (state: SingleRoomState) => void): void;
  onMessage(listener: (type: string | number, data: Uint8Array) => void): void;
  onLeave(listener: (code: number) => void): void;
  onError(listener: (code: number, message: string) => void): void;
  sendBytes(type: number, bytes: Uint8Array): void;
  /** Removes all listeners and closes the connection. With `consented`, the server also ends the session. */
  close(consented: boolean): void;
}

/** Logs in to one server. The promises reject with a `MatchmakingError`. */
export interface RoomClient {
  create(room: string, options: Readonly<Record<string, unknown>>): Promise<RoomLink>;
  reconnect(reconnectionToken: string): Promise<RoomLink>;
  /** Cancels the running login or reconnect, whose promise rejects. */
  cancelJoin(): void;
}

/** `ticket` proves which account logs in. It is sent as the bearer token of the request. */
export type CreateRoomClient = (url: string, ticket?: string) => RoomClient;

/** Data about one upload. `sign` is the digest of the save that was sent. */
export interface UploadRecord {
  readonly sign: string;
}

/** The fields of a `NetworkRequest` that are needed to put the player's save into its message. */
export interface UploadRequest {
  /** Message of the request. It can change until the request is sent. */
  readonly rawData: unknown;
  readonly msgRawData: pb.NcMessage | undefined;
}

/** Access to the player's save. `PlayerManager` implements this interface and sets itself as `services.save`. */
export interface UploadableSave {
  /** Digest of the server save, as far as this device knows it. */
  userDataSnapshotMd5: string;
  /** Adds the save to a request. Called directly before the request is sent. */
  signRequestWithUploadUserData(message: unknown, request: UploadRequest): UploadRecord;
  /** Call this after each request that includes the save or can change it. Without `record`, it has not included it. */
  onUserDataUploadComplete(record: UploadRecord | undefined, succeeded: boolean): void;
  /**
   * Call this before each request with the save. Returns true if the server has received the save of a failed request, and
   * has changed it. Rejects if the server cannot be reached.
   */
  settleLastUpload(): Promise<boolean>;
  /**
   * Fetches the server save, and adds its changes to the current one. Returns false if the game has known it before.
   * Rejects if there is no response.
   */
  requestLatestUserData(announce?: boolean): Promise<boolean>;
  /** Like `requestLatestUserData`, but tries up to three times. */
  queryLatestUserData(announce?: boolean): Promise<void>;
  /** The last save that the server has sent at the login or in a response. */
  readonly latestUserData: pb.NsUserData | undefined;
  /** Applies the save in a response. Keeps what was played since the request. */
  updateLatestUserData(reply: pb.NsUserData, announce: boolean): void;
  /** Saves soon, on this device and on the server. */
  sync(): void;
  /** Uploads the save now. Resolves with true if the server has accepted it. */
  upload(): Promise<boolean>;
  /** Called for each new state of the server room. */
  updateUserDataState(state: SingleRoomState): void;
  /** Stores new data of the account. Throws an error if it is another account. */
  updateUserInfo(account: pb.NsUserLogin): void;
  /** User type that the login has determined. */
  userType: UserType | undefined;
  /** True while saving waits for a request that may change the save. */
  readonly requesting: boolean;
  readonly instance: { readonly isBusy: boolean; readonly isSavingStopped: boolean } | undefined;
  /** Writes the local save if something has changed. */
  synchronizeUserData(): void;
  /** Stops saving until the game restarts. */
  stopSaving(): void;
}

/** Methods of the start screen that the login uses. */
export interface StartScene {
  /** Resolves with the login data of the button that the player taps. */
  showLoginButtons(player: { readonly isLogined: boolean }): Promise<JoinRecord>;
  hideLoginButtons(): void;
  setUID(uid: string): void;
}

/** Data for a login. With `reconnect`, the last session continues. */
export interface JoinRecord {
  readonly type?: number;
  readonly data?: Readonly<Record<string, unknown>>;
  readonly reconnect?: boolean;
}

/** The server's settings for purchases. */
export interface PurchaseSwitches {
  serverPayFlag: boolean;
  hasFirstFree: boolean;
}

/** Parts of the game that the connection uses. */
export const services: {
  createRoomClient?: CreateRoomClient;
  save?: UploadableSave;
  startScene?: StartScene;
  purchases?: PurchaseSwitches;
} = {};
