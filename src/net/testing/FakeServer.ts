import { create, type Message } from '@bufbuild/protobuf';
import { decode, encode } from '#schema/codec';
import { idName, schemaOf } from '#schema/messages';
import * as pb from '#schema/pb';
import type { CreateRoomClient, RoomLink } from '../ports';
import type { SingleRoomState } from '../SingleRoomState';

export interface ReplyPart {
  readonly mid: pb.EnMid;
  readonly message?: Message;
  readonly errCode?: number;
  readonly errMsg?: string;
}

/** Error with which the fake server refuses a login. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message = 'refused',
  ) {
    super(message);
  }
}

/** Connection between the game and the fake server. Tests use it to send messages and to read requests. */
export class FakeConnection implements RoomLink {
  readonly received: pb.NcMessage[] = [];
  isOpen = true;
  consented: boolean | undefined;
  private stateListener: ((state: SingleRoomState) => void) | undefined;
  private messageListener: ((type: string | number, data: Uint8Array) => void) | undefined;
  private leaveListener: ((code: number) => void) | undefined;

  constructor(
    private readonly server: FakeServer,
    readonly id: string,
    readonly sessionId: string,
    readonly reconnectionToken: string,
  ) {}

  onStateChange(listener: (state: SingleRoomState) => void): void {
    this.stateListener = listener;
    listener(this.server.state);
  }

  /** Sends `server.state` again. */
  sendState(): void {
    this.stateListener?.(this.server.state);
  }

  onMessage(listener: (type: string | number, data: Uint8Array) => void): void {
    this.messageListener = listener;
  }

  onLeave(listener: (code: number) => void): void {
    this.leaveListener = listener;
  }

  onError(): void {}

  sendBytes(_type: number, bytes: Uint8Array): void {
    const message = decode(pb.NcMessageSchema, bytes);
    this.received.push(message);
    const parts = this.server.answer(message, this);
    if (parts) this.reply(message.head?.msgId ?? '', parts);
  }

  close(consented: boolean): void {
    this.isOpen = false;
    this.consented = consented;
    this.messageListener = undefined;
    this.leaveListener = undefined;
  }

  reply(msgId: string, parts: readonly ReplyPart[], sTime = 0): void {
    const bodies = parts.map(({ mid, message, errCode = 0, errMsg = '' }) =>
      create(pb.NsBodySchema, {
        mid,
        errCode,
        code: errCode,
        errMsg,
        body: message ? encode(schemaOf(message), message) : new Uint8Array(),
      }),
    );
    const reply = encode(pb.NsMessageSchema, create(pb.NsMessageSchema, { msgId, sTime, bodies }));
    this.messageListener?.(1, reply);
  }

  /** Simulates a lost connection. */
  loseConnection(code = 1006): void {
    this.isOpen = false;
    this.leaveListener?.(code);
  }

  /** Names of the received requests, without heartbeats. */
  get requests(): string[] {
    return this.received.map(({ body }) => idName(body?.mid ?? 0) ?? '').filter((name) => name !== 'MID_UNKNOWN');
  }
}

/** Replaces the server in tests. By default, it accepts each login and answers each request with an empty response. */
export class FakeServer {
  readonly connections: FakeConnection[] = [];
  readonly joins: { readonly options: Readonly<Record<string, unknown>>; readonly ticket: string | undefined }[] = [];
  readonly rejoins: string[] = [];
  state: SingleRoomState = { player: { userInfo: { uid: '7', token: 'secret-token', isNew: true } } };
  /** Errors for the next logins and reconnects, one for each. With `undefined` the login succeeds. */
  readonly refusals: (Refusal | undefined)[] = [];
  /** Logins and reconnects wait for this promise. */
  gate: Promise<unknown> = Promise.resolve();
  heartbeats = true;
  /** Returns the response to a request, or undefined for no response. */
  onRequest: (message: pb.NcMessage, connection: FakeConnection) => readonly ReplyPart[] | undefined = () => [];

  get connection(): FakeConnection {
    const connection = this.connections.at(-1);
    if (!connection) throw new Error('The game has not logged in yet.');
    return connection;
  }

  readonly createClient: CreateRoomClient = (_url, ticket) => {
    let giveUp = (): void => {};
    const givenUp = new Promise<void>((_resolve, reject) => {
      giveUp = () => reject(new Refusal(0, 'given up'));
    });
    // Avoids an unhandled rejection if no login is running.
    givenUp.catch(() => {});
    return {
      create: async (_room, options) => {
        this.joins.push({ options, ticket });
        return this.enter(givenUp);
      },
      reconnect: async (token) => {
        this.rejoins.push(token);
        // The Colyseus library throws this error without a request.
        if (!token) throw new Error('Invalid reconnection token format.');
        return this.enter(givenUp);
      },
      cancelJoin: giveUp,
    };
  };

  answer(message: pb.NcMessage, connection: FakeConnection): readonly ReplyPart[] | undefined {
    if (message.body?.mid === pb.EnMid.MID_UNKNOWN) return this.heartbeats ? [] : undefined;
    return this.onRequest(message, connection);
  }

  private async enter(givenUp: Promise<void>): Promise<FakeConnection> {
    await Promise.race([this.gate, givenUp]);
    const refusal = this.refusals.shift();
    if (refusal) throw refusal;
    const number = this.connections.length + 1;
    const connection = new FakeConnection(this, 'room', `session${number}`, `room:rejoin${number}`);
    this.connections.push(connection);
    return connection;
  }
}
