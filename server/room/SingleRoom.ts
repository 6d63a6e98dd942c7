import type { EventEmitter } from 'node:events';
import { type AuthContext, type Client, matchMaker, Room } from '@colyseus/core';
import { EnErrorCode } from '#schema/apiMsg';
import { encode } from '#schema/codec';
import { NsMessageSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { LiveEvent } from '../World';
import { SeatState } from './roomState';
import type { Admission, SeatDesk } from './SeatDesk';

const MESSAGES = 1;
/** Seconds; whoever comes back within a day finds the seat as it was. */
const SEAT_HELD = 86_400;
const WS_CLOSE_ABNORMAL = 1006;
const NEVER = 0;

/** A connection as the room library keeps it, with its own listener for the end. */
interface Connection extends EventEmitter {
  readonly onleave: () => void;
  close(code: EnErrorCode): void;
  terminate(): void;
}

const connectionOf = (client: Client): Connection => client.ref as unknown as Connection;

/** What is left of a connection that ended with the server, as far as the room library looks at it. */
class FormerClient {
  constructor(
    readonly sessionId: string,
    readonly reconnectionToken: string,
  ) {}
}

/** How a room begins that stands in for one of before the restart; no player can send an object of this class. */
class Successor {
  constructor(readonly roomId: string) {}
}

/** The room of one player: one seat, held while its connection is gone. */
export class SingleRoom extends Room<SeatState> {
  /** One for the process, as the room library itself. */
  static desk: SeatDesk;
  private static places = 0;

  override maxClients = 1;
  /** `tell` does it: thousands of rooms that look for changes all the time would be a load of their own. */
  override patchRate = NEVER;
  override state = new SeatState();
  uid = '';
  /** In the order in which seats were asked for; what stood before a restart came before all of them. */
  place = ++SingleRoom.places;
  /** The account as the state shows it. */
  shown: Account | undefined;
  /** The live events that the state lists. */
  events: readonly LiveEvent[] | undefined;
  private isHeld = false;
  /** Each return changes the token. Until something comes from whoever returned, his page may still have the old one. */
  private former: { readonly token: string; readonly now: string } | undefined;
  /** The token that he has returned with. */
  private lastShown = '';

  static override async onAuth(ticket: string, options: unknown, _context: AuthContext): Promise<Admission> {
    return SingleRoom.desk.admit(ticket, options);
  }

  /** Opens the room of a player again who sat in it when the server stopped. */
  static async reopen(roomId: string, token: string): Promise<void> {
    const seat = matchMaker.getLocalRoomById(roomId) ? undefined : SingleRoom.desk.keptSeat(roomId, token);
    if (!seat) return;
    await matchMaker.createRoom('SingleRoom', { successor: new Successor(roomId) });
    const room = matchMaker.getLocalRoomById(roomId) as SingleRoom;
    await SingleRoom.desk.sit(room, { uid: seat.uid, channelKey: '', hasToken: true });
    await room._incrementClientCount();
    room.holdSeat(new FormerClient(seat.sessionId, token) as Client);
  }

  override onCreate({ successor }: { readonly successor?: unknown } = {}): void {
    if (successor instanceof Successor) {
      this.roomId = successor.roomId;
      this.place = 0;
    }
    void this.setPrivate(true);
    this.onMessage(MESSAGES, (client, bytes: unknown) => {
      if (bytes instanceof Uint8Array) this.answer(client, bytes);
      else client.leave();
    });
    // No other kind of message is spoken here.
    this.onMessage('*', (client) => client.leave());
  }

  override async onJoin(client: Client, _options: unknown, admission: Admission): Promise<void> {
    await SingleRoom.desk.sit(this, admission);
    SingleRoom.desk.noteSeat(this, client.sessionId, client.reconnectionToken);
  }

  override onLeave(client: Client, consented: boolean): void {
    SingleRoom.desk.connectionLost(this);
    if (!consented) this.holdSeat(client);
  }

  private holdSeat(client: Client): void {
    this.isHeld = true;
    // The library holds no seat for a page that has not heard of it. This one had it before.
    if (this.former) Reflect.deleteProperty(client, '_enqueuedMessages');
    // The library's own timer would keep a room that was closed meanwhile in memory until its end.
    const back = this.allowReconnection(client, 'manual');
    const timer = setTimeout(() => back.reject(), SEAT_HELD * 1000);
    back
      .then(({ sessionId, reconnectionToken }) => {
        this.isHeld = false;
        this.former = { token: this.lastShown, now: reconnectionToken };
        SingleRoom.desk.noteSeat(this, sessionId, reconnectionToken);
      })
      // Never came back, or the room was closed meanwhile.
      .catch(() => undefined)
      .finally(() => clearTimeout(timer));
  }

  override onDispose(): void {
    SingleRoom.desk.leave(this);
  }

  /** The client knows of a cut long before the server does: its old connection ends when it comes back. */
  override checkReconnectionToken(shown: string): string {
    SingleRoom.desk.checkReturn(this);
    const token = this.present(shown);
    const old = this.clients.find((client) => client.reconnectionToken === token);
    if (old) {
      const connection = connectionOf(old);
      connection.removeListener('close', connection.onleave);
      connection.removeAllListeners('message');
      // Another page of the same browser may have come, and this one shall know.
      connection.close(EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE);
      // Reserves the seat at once, so that the token holds below.
      void this._onLeave(old, WS_CLOSE_ABNORMAL);
    }
    SingleRoom.desk.welcomeBack(this);
    const session = super.checkReconnectionToken(token);
    if (session) this.lastShown = shown;
    return session;
  }

  override hasReservedSeat(sessionId: string, shown?: string): boolean {
    return super.hasReservedSeat(sessionId, shown && this.present(shown));
  }

  private present(token: string): string {
    return token === this.former?.token ? this.former.now : token;
  }

  /** Ends the connection; unnoticed, the room goes on as if it stood, as with a phone in a tunnel. */
  cut(unnoticed: boolean): void {
    for (const client of this.clients) {
      const connection = connectionOf(client);
      if (unnoticed) connection.removeListener('close', connection.onleave);
      connection.terminate();
    }
  }

  /** What has changed in the state reaches the player. */
  tell(): void {
    // The library forgets what changes while nobody listens, and would greet the player with the state of before.
    if (!this.isHeld) this.broadcastPatch();
  }

  push(bytes: Uint8Array): void {
    for (const client of this.clients) client.sendBytes(MESSAGES, bytes);
  }

  private answer(client: Client, bytes: Uint8Array): void {
    this.former = undefined;
    SingleRoom.desk.answer(this, bytes, (reply) => client.sendBytes(MESSAGES, encode(NsMessageSchema, reply)));
  }
}
