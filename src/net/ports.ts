import type { UserType } from '#framework/GameEnum';
import type * as pb from '#schema/pb';
import type { SingleRoomState } from './SingleRoomState';

/** What a refused join or rejoin rejects with; without a code nobody answered. */
export interface MatchmakingError {
  readonly code?: number;
  readonly message: string;
}

/** A seat in a room, as the room library gives it. */
export interface RoomLink {
  readonly id: string;
  readonly sessionId: string;
  /** Gives this seat back after a drop. Whoever has it has the account: it never reaches a log. */
  readonly reconnectionToken: string;
  readonly isOpen: boolean;
  /** Told at once when a state is already there, then after every change; each time a copy of its own. */
  onStateChange(listener: (state: SingleRoomState) => void): void;
  onMessage(listener: (type: string | number, data: Uint8Array) => void): void;
  onLeave(listener: (code: number) => void): void;
  onError(listener: (code: number, message: string) => void): void;
  sendBytes(type: number, bytes: Uint8Array): void;
  /** Ends all listeners and the connection. Only with consent does the server give the seat away. */
  close(consented: boolean): void;
}

/** Talks to the matchmaker of one server. Its promises reject with a `MatchmakingError`. */
export interface RoomClient {
  create(room: string, options: Readonly<Record<string, unknown>>): Promise<RoomLink>;
  reconnect(reconnectionToken: string): Promise<RoomLink>;
  /** Takes back what it asks for. No seat comes of it any more: the promise rejects. */
  cancelJoin(): void;
}

/** `ticket` names the account to the matchmaker, as bearer of the call. */
export type CreateRoomClient = (url: string, ticket?: string) => RoomClient;

/** What the save notes of an upload; the link reads its digest and hands it back. */
export interface UploadRecord {
  readonly sign: string;
}

/** A request on its way out, as far as the save has to do with it. */
export interface UploadRequest {
  /** The message it carries; it may change until the request leaves. */
  readonly rawData: unknown;
  readonly msgRawData: pb.NcMessage | undefined;
}

/**
 * What the link needs of the player's save, which registers itself in `services.save` while its module loads. Without
 * it requests travel without a save, and the server's corrections are dropped.
 */
export interface UploadableSave {
  /** Digest of the save that the server is believed to hold. */
  userDataSnapshotMd5: string;
  /** Puts what changed in the save into the request, at the last moment before it leaves. */
  signRequestWithUploadUserData(message: unknown, request: UploadRequest): UploadRecord;
  onUserDataUploadComplete(record: UploadRecord, succeeded: boolean): void;
  /** Fetches the server's save once; rejects when there is no answer. */
  requestLatestUserData(announce?: boolean): Promise<void>;
  /** The same, tried three times. */
  queryLatestUserData(announce?: boolean): Promise<void>;
  /** The server's save, as the last reply brought it. */
  readonly latestUserData: pb.NsUserData | undefined;
  /** A reply brought the server's save. */
  updateLatestUserData(reply: pb.NsUserData, announce: boolean): void;
  /** The same for the answer to a request that took the save along: play may have gone on meanwhile. */
  takeAnsweredSave(reply: pb.NsUserData, announce: boolean): void;
  /** Sends the save now; the answer brings what the server has for the player. */
  upload(): Promise<boolean>;
  /** Every new state of the room. */
  updateUserDataState(state: SingleRoomState): void;
  /** The account of a login that replaced the one in use. */
  updateUserInfo(account: pb.NsUserLogin): void;
  /** The kind of account that the login has found. */
  userType: UserType | undefined;
  /** The server is deciding about a request. */
  readonly requesting: boolean;
  readonly instance: { readonly isBusy: boolean; readonly isSavingStopped: boolean } | undefined;
  /** Writes what the copy on this device lacks. */
  writeLocalSave(): void;
  /** Another page or device plays on with this account. */
  stopSaving(): void;
}

/** The start scene, as far as the login speaks with it. */
export interface StartScene {
  /** Resolves with the join record of the button that the player chose. */
  showLoginButtons(player: { readonly isLogined: boolean; readonly userType: number }): Promise<JoinRecord>;
  hideLoginButtons(): void;
  setUID(uid: string): void;
}

/** How a login asks for its seat: with credentials of a channel, or back into the seat of before. */
export interface JoinRecord {
  readonly type?: number;
  readonly data?: Readonly<Record<string, unknown>>;
  readonly reconnect?: boolean;
}

/** The switches that the server sets for purchases. */
export interface PurchaseSwitches {
  serverPayFlag: boolean;
  hasFirstFree: boolean;
}

/** The neighbours that the link works with; each puts itself in place before the login. */
export const services: {
  createRoomClient?: CreateRoomClient;
  save?: UploadableSave;
  startScene?: StartScene;
  purchases?: PurchaseSwitches;
  /** The distribution channel of an Android build, else empty. */
  nativeChannel?: () => string;
} = {};
