import type { EventEmitter } from 'node:events';
import { type Client, Room } from '@colyseus/core';
import { EnErrorCode } from '#schema/apiMsg';
import { encode } from '#schema/codec';
import { NsMessageSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { LiveEvent } from '../World';
import { RoomState } from './roomState';
import type { SessionManager } from './SessionManager';

const MESSAGE_TYPE = 1;
/** Seconds for which a lost session can be resumed. */
const SESSION_KEPT_SECONDS = 600;
const NEVER = 0;
/**
 * The first state that a client receives is empty, and the content follows after this time. The game must also work with
 * servers that load the player's data after the login.
 */
const STATE_DELAY_MS = 100;

/** Socket of a client in the Colyseus library. `onleave` is the library's listener for the end of the connection. */
interface Connection extends EventEmitter {
  readonly onleave: () => void;
  terminate(): void;
}

const connectionOf = (client: Client): Connection => client.ref as unknown as Connection;

/** Data with which a client can continue a session. */
export interface OpenSession {
  readonly roomId: string;
  readonly sessionId: string;
  readonly reconnectToken: string;
}

/** The server room of one player. It keeps the session while the connection is lost. */
export class SingleRoom extends Room<RoomState> {
  /** Shared by all rooms, because Colyseus creates the rooms itself. */
  static sessions: SessionManager;

  override maxClients = 1;
  uid = '';
  /** The account from which the state was last updated. undefined while the state is empty. */
  sentAccount: Account | undefined;
  sentEvents: readonly LiveEvent[] | undefined;
  /** Data of the client that uses the session now, or used it last. */
  openSession: OpenSession | undefined;

  /** Keeps the login ticket for `onJoin`, which also gets the login data. */
  static override async onAuth(ticket?: string): Promise<{ readonly ticket?: string | undefined }> {
    return { ticket };
  }

  override onCreate(): void {
    this.setState(new RoomState());
    // Turns off the automatic updates of Colyseus, which would check thousands of rooms all the time. `broadcastPatch`
    // sends the updates.
    this.setPatchRate(NEVER);
    void this.setPrivate(true);
    this.onMessage(MESSAGE_TYPE, (client, bytes: unknown) => {
      if (bytes instanceof Uint8Array) this.handleRequest(client, bytes);
      else client.leave();
    });
    // Closes the connection for all other message types.
    this.onMessage('*', (client) => client.leave());
  }

  override async onJoin(client: Client, options: unknown, auth?: { readonly ticket?: string }): Promise<void> {
    this.rememberSession(client);
    const fillState = await SingleRoom.sessions.startSession(this, auth?.ticket, options);
    setTimeout(() => {
      fillState();
      this.broadcastPatch();
    }, STATE_DELAY_MS);
  }

  override onLeave(client: Client, consented: boolean): void {
    SingleRoom.sessions.handleLostConnection(this);
    if (!consented) this.keepSession(client);
  }

  private keepSession(client: Client): void {
    // 'manual' turns off the timer of `allowReconnection`, which would keep closed rooms in memory until its end.
    const reconnection = this.allowReconnection(client, 'manual');
    const timer = setTimeout(() => reconnection.reject(), SESSION_KEPT_SECONDS * 1000);
    reconnection
      .then((newClient) => {
        this.rememberSession(newClient);
        SingleRoom.sessions.resumeSession(this);
      })
      // Rejects, for example, if the client did not return in time, or if the room was closed. Nothing needs to be done
      // then.
      .catch(() => undefined)
      .finally(() => clearTimeout(timer));
  }

  private rememberSession({ sessionId, _reconnectionToken: token }: Client): void {
    this.openSession = { roomId: this.roomId, sessionId, reconnectToken: `${this.roomId}:${token}` };
  }

  override onDispose(): void {
    SingleRoom.sessions.leave(this);
  }

  /** Closes the connection, because the player has logged in elsewhere. The session can then be continued there. */
  closeConnection(): void {
    for (const client of this.clients) client.leave(EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE);
  }

  /**
   * Ends the connection. With `detectionMs`, the room detects the loss only after this time, as when a phone loses its
   * network.
   */
  cutConnection(detectionMs?: number): void {
    for (const client of this.clients) {
      const connection = connectionOf(client);
      if (detectionMs) {
        connection.removeListener('close', connection.onleave);
        setTimeout(connection.onleave, detectionMs);
      }
      connection.terminate();
    }
  }

  push(bytes: Uint8Array): void {
    for (const client of this.clients) client.send(MESSAGE_TYPE, bytes);
  }

  private handleRequest(client: Client, bytes: Uint8Array): void {
    void SingleRoom.sessions.handleRequest(this, bytes, (reply) =>
      client.send(MESSAGE_TYPE, encode(NsMessageSchema, reply)),
    );
  }
}
