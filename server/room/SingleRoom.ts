import type { EventEmitter } from 'node:events';
import { type AuthContext, type Client, matchMaker, Room } from '@colyseus/core';
import { EnErrorCode } from '#schema/apiMsg';
import { encode } from '#schema/codec';
import { NsMessageSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { LiveEvent } from '../World';
import { RoomState } from './roomState';
import type { Admission, SessionManager } from './SessionManager';

const MESSAGE_TYPE = 1;
/** Seconds for which a lost session can be resumed. */
const SESSION_KEPT_SECONDS = 86_400;
const WS_CLOSE_ABNORMAL = 1006;
const NEVER = 0;

/** Socket of a client in the Colyseus library. `onleave` is the library's listener for the end of the connection. */
interface Connection extends EventEmitter {
  readonly onleave: () => void;
  close(code: EnErrorCode): void;
  terminate(): void;
}

const connectionOf = (client: Client): Connection => client.ref as unknown as Connection;

/**
 * Placeholder for a client that was connected before a restart of the server. It has only the fields that the Colyseus
 * library needs.
 */
class FormerClient {
  constructor(
    readonly sessionId: string,
    readonly reconnectionToken: string,
  ) {}
}

/**
 * Option for a server room that replaces one from before a restart. Clients can also send options, but no instance of
 * this class.
 */
class Successor {
  constructor(readonly roomId: string) {}
}

/** The server room of one player. It keeps the session while the connection is lost. */
export class SingleRoom extends Room<RoomState> {
  /** Shared by all rooms, because Colyseus creates the rooms itself. */
  static sessions: SessionManager;
  private static loginCount = 0;

  override maxClients = 1;
  /**
   * Turns off the automatic updates of Colyseus, which would check thousands of rooms all the time. `sendChanges` sends
   * the updates.
   */
  override patchRate = NEVER;
  override state = new RoomState();
  uid = '';
  /** A newer login has a higher number. Sessions from before a restart have 0, so that all other logins are newer. */
  loginNumber = ++SingleRoom.loginCount;
  /** The account from which the state was last updated. */
  sentAccount: Account | undefined;
  sentEvents: readonly LiveEvent[] | undefined;
  private isClientAway = false;
  /**
   * `token` is the reconnection token that the client used last, and `newToken` is the new token that replaced it. Both
   * are valid until the client sends a message, because the new token may not have arrived.
   */
  private replacedToken: { readonly token: string; readonly newToken: string } | undefined;
  /** The reconnection token that the client used last. */
  private lastUsedToken = '';

  static override async onAuth(ticket: string, options: unknown, _context: AuthContext): Promise<Admission> {
    return SingleRoom.sessions.admit(ticket, options);
  }

  /** Creates the room of a session from before a restart of the server, so that its player can return. */
  static async restoreRoom(roomId: string, token: string): Promise<void> {
    const session = matchMaker.getLocalRoomById(roomId)
      ? undefined
      : SingleRoom.sessions.findStoredSession(roomId, token);
    if (!session) return;
    await matchMaker.createRoom('SingleRoom', { successor: new Successor(roomId) });
    const room = matchMaker.getLocalRoomById(roomId) as SingleRoom;
    await SingleRoom.sessions.startSession(room, { uid: session.uid, channelKey: '', hasToken: true });
    await room._incrementClientCount();
    room.keepSession(new FormerClient(session.sessionId, token) as Client);
  }

  override onCreate({ successor }: { readonly successor?: unknown } = {}): void {
    if (successor instanceof Successor) {
      this.roomId = successor.roomId;
      this.loginNumber = 0;
    }
    void this.setPrivate(true);
    this.onMessage(MESSAGE_TYPE, (client, bytes: unknown) => {
      if (bytes instanceof Uint8Array) this.handleRequest(client, bytes);
      else client.leave();
    });
    // Closes the connection for all other message types.
    this.onMessage('*', (client) => client.leave());
  }

  override async onJoin(client: Client, _options: unknown, admission: Admission): Promise<void> {
    await SingleRoom.sessions.startSession(this, admission);
    SingleRoom.sessions.storeSession(this, client.sessionId, client.reconnectionToken);
  }

  override onLeave(client: Client, consented: boolean): void {
    SingleRoom.sessions.handleLostConnection(this);
    if (!consented) this.keepSession(client);
  }

  private keepSession(client: Client): void {
    this.isClientAway = true;
    // `allowReconnection` refuses a client that has not confirmed its join, which would end the session. If the client
    // had returned to the session before, deleting this field prevents that.
    if (this.replacedToken) Reflect.deleteProperty(client, '_enqueuedMessages');
    // 'manual' turns off the timer of `allowReconnection`, which would keep closed rooms in memory until its end.
    const reconnection = this.allowReconnection(client, 'manual');
    const timer = setTimeout(() => reconnection.reject(), SESSION_KEPT_SECONDS * 1000);
    reconnection
      .then(({ sessionId, reconnectionToken }) => {
        this.isClientAway = false;
        this.replacedToken = { token: this.lastUsedToken, newToken: reconnectionToken };
        SingleRoom.sessions.storeSession(this, sessionId, reconnectionToken);
      })
      // Rejects, for example, if the client did not return in time, or if the room was closed. Nothing needs to be done
      // then.
      .catch(() => undefined)
      .finally(() => clearTimeout(timer));
  }

  override onDispose(): void {
    SingleRoom.sessions.leave(this);
  }

  /** Called when a client returns. Closes the old connection, because the server may not have detected its loss yet. */
  override checkReconnectionToken(shown: string): string {
    SingleRoom.sessions.checkResume(this);
    const token = this.currentToken(shown);
    const old = this.clients.find((client) => client.reconnectionToken === token);
    if (old) {
      const connection = connectionOf(old);
      connection.removeListener('close', connection.onleave);
      connection.removeAllListeners('message');
      // If another browser tab has taken over the session, this code tells the old tab.
      connection.close(EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE);
      // Ends the old client synchronously, so that its token is valid for the call of `super` below.
      void this._onLeave(old, WS_CLOSE_ABNORMAL);
    }
    SingleRoom.sessions.resumeSession(this);
    const session = super.checkReconnectionToken(token);
    if (session) this.lastUsedToken = shown;
    return session;
  }

  override hasReservedSeat(sessionId: string, shown?: string): boolean {
    return super.hasReservedSeat(sessionId, shown && this.currentToken(shown));
  }

  private currentToken(token: string): string {
    return token === this.replacedToken?.token ? this.replacedToken.newToken : token;
  }

  /** Ends the connection. If `unnoticed`, the room does not detect it, as when a phone loses its network. */
  cutConnection(unnoticed: boolean): void {
    for (const client of this.clients) {
      const connection = connectionOf(client);
      if (unnoticed) connection.removeListener('close', connection.onleave);
      connection.terminate();
    }
  }

  sendChanges(): void {
    // Not while the client is away: Colyseus would drop the changes, and the client would return to an old state.
    if (!this.isClientAway) this.broadcastPatch();
  }

  push(bytes: Uint8Array): void {
    for (const client of this.clients) client.sendBytes(MESSAGE_TYPE, bytes);
  }

  private handleRequest(client: Client, bytes: Uint8Array): void {
    this.replacedToken = undefined;
    SingleRoom.sessions.handleRequest(this, bytes, (reply) =>
      client.sendBytes(MESSAGE_TYPE, encode(NsMessageSchema, reply)),
    );
  }
}
