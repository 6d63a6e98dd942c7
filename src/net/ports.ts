import type * as pb from '#schema/pb';
import type { SingleRoomState } from './SingleRoomState';

/** The answer to a form post, its body as it came. */
export interface HttpReply {
  readonly status: number;
  readonly bytes: Uint8Array;
}

/** One transfer on its way; `reply` rejects when nothing came back at all. */
export interface HttpCall {
  readonly reply: Promise<HttpReply>;
  abort(): void;
}

/** Posts forms. Who posts watches the time and aborts. */
export interface HttpTransport {
  post(url: string, form: string): HttpCall;
}

/** What a refused join or rejoin rejects with. */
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
}

/** `ticket` names the account to the matchmaker, as bearer of the call. */
export type OpenRoomClient = (url: string, ticket?: string) => RoomClient;

/** What the books of the save must know of an upload; the link reads its digest and hands it back. */
export interface UploadRecord {
  readonly sign: string;
}

/** A request on its way out, as far as the save has to do with it. */
export interface UploadRequest {
  /** The message it carries; whoever changes it has the session encode the request anew. */
  readonly rawData: unknown;
  readonly msgRawData: pb.NcMessage | undefined;
}

/**
 * What the link needs of the player's save. The save registers itself in `services.save` while its module loads;
 * without it requests travel without a save, and corrections of the server are dropped.
 */
export interface SaveCarrier<Request = UploadRequest, Record extends UploadRecord = UploadRecord> {
  /** Digest of the save that the server is believed to hold. */
  userDataSnapshotMd5: string;
  /** Puts what changed in the save into the request, at the last moment before it leaves. */
  signRequestWithUploadUserData(message: unknown, request: Request): Record;
  onUserDataUploadComplete(record: Record, succeeded: boolean): void;
  /** Fetches the server's save once; rejects when there is no answer. */
  requestLatestUserData(announce?: boolean): Promise<void>;
  /** The same, tried three times. */
  queryLatestUserData(announce?: boolean): Promise<void>;
  /** A reply brought the server's save. */
  updateLatestUserData(reply: pb.NsUserData, announce: boolean): void;
  /** The server itself changed the save. */
  updateUserDataDirectly(data: pb.UserData, announce: boolean): void;
  /** Every new state of the room. */
  updateUserDataState(state: SingleRoomState): void;
  /** The account of a login that replaced the one in use. */
  updateUserInfo(account: pb.NsUserLogin): void;
}

/** The machine and the neighbours that the link works with; the host and the save fill it before the game starts. */
export const services: {
  http?: HttpTransport;
  openRooms?: OpenRoomClient;
  save?: SaveCarrier;
} = {};
