import { fromBinary } from '@bufbuild/protobuf';
import { base64Decode } from '@bufbuild/protobuf/wire';
import type { HttpReply, HttpTransport } from '#framework/host/ports';
import type { RoomLink } from '#net/ports';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid, NcMessageSchema, type NsMessage, NsMessageSchema } from '#schema/pb';
import type { HeadlessGame } from './HeadlessGame';

/**
 * How a request to the server can fail:
 * - refused: there is no connection
 * - unanswered: the request or its answer is lost
 * - late: the answer takes `LATE_SECONDS`
 * - web page: a Wi-Fi network answers with its login page
 */
export const REQUEST_FAULTS = ['refused', 'unanswered', 'late', 'web page'] as const;

/**
 * Codes and texts with which the server refuses a login. "unknown account" also happens after an error of the server's
 * database. "old game" is only for other requests.
 */
export const REFUSALS = {
  'unknown account': [EnErrorCode.CODE_INVALID_TOKEN, 'invalid token'],
  'closed server': [EnErrorCode.CODE_SERVER_CLOSED, 'maintenance'],
  'old version': [EnErrorCode.CODE_INVALID_PB_VERSION, 'too old'],
  'old game': [EnErrorCode.CODE_CLIENT_NEED_HOT_UPDATE, 'too old'],
  banned: [EnErrorCode.CODE_ACCOUNT_IS_BAN, '100001'],
  'banned login': [EnErrorCode.CODE_BAN_LOGIN, '100001'],
  'banned for some time': [EnErrorCode.CODE_ACCOUNT_AUTO_BAN, '100001_60'],
} as const;
export type Refusal = keyof typeof REFUSALS;
const REFUSAL_CODES: readonly number[] = Object.values(REFUSALS).map(([code]) => code);
export type RequestFault = (typeof REQUEST_FAULTS)[number] | Refusal;

const LATE_SECONDS = 12;
const createReply = (text: string): HttpReply => ({ status: 200, bytes: new TextEncoder().encode(text) });
const WEB_PAGE = createReply('<html><h1>Free Wi-Fi</h1></html>');

const isRefusal = (fault: RequestFault | undefined): fault is Refusal => fault !== undefined && fault in REFUSALS;

function createRefusal(name: Refusal): HttpReply {
  const [code, error] = REFUSALS[name];
  return createReply(JSON.stringify({ code, error }));
}

/** Names of the requests that open a server room. Their answers are JSON. */
const LOGINS = ['create', 'reconnect'];
const readMessage = ({ bytes }: HttpReply): NsMessage =>
  fromBinary(NsMessageSchema, base64Decode(new TextDecoder().decode(bytes)));
const isRefused = ({ bodies }: Pick<NsMessage, 'bodies'>): boolean =>
  bodies.some(({ errCode }) => REFUSAL_CODES.includes(errCode));

/** Codes with which a room reports that the connection was lost, or that the phone has closed it. */
const [CONNECTION_LOST, CONNECTION_CLOSED] = [1006, 1000];

const nameOf = (mid = 0): string => EnMid[mid]?.replace('MID_', '') ?? String(mid);

function nameOfPost(url: string, body: string): string {
  const [, join] = /\/(create|reconnect)\b/.exec(url) ?? [];
  if (join) return join;
  const data = new URLSearchParams(body).get('data') ?? '';
  return nameOf(fromBinary(NcMessageSchema, base64Decode(data)).body?.mid);
}

/**
 * The network of a phone while the game starts. Each request can fail once, and the connection can be lost after each
 * message. The player can also close the game then.
 */
export class PhoneNetwork {
  /** All requests and answers since the start of the game, in their order. */
  readonly steps: string[] = [];
  /** Names of the requests that were sent over HTTP, and through the server room. */
  readonly requests = { http: new Set<string>(), room: new Set<string>() };
  private readonly faults = new Map<string, RequestFault[]>();
  /** Faults of the requests in the server room, by the id of the request. */
  private readonly roomFaults = new Map<string, RequestFault>();
  /** Ids of the requests whose connection was lost. */
  private readonly lostRequests = new Set<string>();
  /** Functions that end the connections to the rooms with a code. */
  private readonly rooms = new Set<(code: number) => void>();
  /** Seconds without a connection, by the step after which it is lost. */
  private readonly cuts = new Map<number, number>();
  private closeStep = Number.POSITIVE_INFINITY;
  /** Number of interruptions that have not ended. */
  private openCuts = 0;
  private isSuspended = false;
  private areFilesMissing = false;
  /** Seconds without files after the server has refused a login or a request. */
  secondsWithoutFiles = 0;

  constructor(private readonly game: HeadlessGame) {
    game.wrapHttp = (http) => ({ post: (...request) => this.post(http, ...request) });
    game.wrapRoom = (room) => this.watch(room);
    game.isAnswerLost = (id) => this.roomFaults.has(id) || this.lostRequests.has(id);
    game.fails = () => this.isOffline || this.areFilesMissing;
  }

  /**
   * Lets the next request with this name fail, and after a second call also the one after it. `steps` contains the names.
   * "create" logs in, "reconnect" continues the last session. With "account", the next connection gets a
   * state without the account.
   */
  fail(name: string, fault: RequestFault): void {
    this.faults.set(name, [...(this.faults.get(name) ?? []), fault]);
  }

  /** Cuts the connection after the step with this number, which starts at 1. It can be used again after `seconds`. */
  cutAfter(step: number, seconds: number): void {
    this.cuts.set(step, seconds);
  }

  /** Lets the player close the game after the step with this number. */
  closeAfter(step: number): void {
    this.closeStep = Math.min(this.closeStep, step);
  }

  /** Closes the connection. Until `resume`, all requests fail, as in a hidden game on WeChat. */
  suspend(): void {
    this.isSuspended = true;
    for (const cut of this.rooms) cut(CONNECTION_CLOSED);
  }

  resume(): void {
    this.isSuspended = false;
  }

  private post(http: HttpTransport, ...request: Parameters<HttpTransport['post']>): ReturnType<HttpTransport['post']> {
    const name = nameOfPost(request[0], request[1]);
    const fault = this.take(name);
    this.requests.http.add(name);
    this.pass(name);
    if (this.isOffline || fault === 'refused') return { reply: this.later(0.1).then(refuse), abort() {} };
    if (fault === 'web page') return { reply: Promise.resolve(WEB_PAGE), abort() {} };
    if (isRefusal(fault)) {
      this.loseFiles();
      return { reply: Promise.resolve(createRefusal(fault)), abort() {} };
    }
    const { reply, abort } = http.post(...request);
    let isAborted = (_error: Error): void => {};
    const aborted = new Promise<never>((_, reject) => {
      isAborted = reject;
    });
    const answer = async () => {
      const received = await reply;
      if (!LOGINS.includes(name) && received.status === 200 && isRefused(readMessage(received))) this.loseFiles();
      if (fault === 'late') await this.later(LATE_SECONDS);
      if (fault === 'unanswered' || !this.pass(`${name} answered`)) await new Promise(() => {});
      return received;
    };
    return {
      reply: Promise.race([answer(), aborted]),
      abort() {
        abort();
        isAborted(new Error('aborted'));
      },
    };
  }

  private watch(room: RoomLink): RoomLink {
    const leaveListeners: ((code: number) => void)[] = [];
    const sentRequests = new Set<string>();
    let isCut = false;
    const lose = () => {
      isCut = true;
      this.rooms.delete(cut);
      for (const id of sentRequests) this.lostRequests.add(id);
    };
    const cut = (code: number) => {
      lose();
      room.close(false);
      setImmediate(() => {
        for (const hear of leaveListeners) hear(code);
      });
    };
    this.rooms.add(cut);
    const isAccountMissing = this.take('account') !== undefined;
    this.game.isAccountMissing = isAccountMissing;
    // The server ends a connection by itself if this process is too slow.
    room.onLeave(lose);
    this.pass('room entered');
    return {
      id: room.id,
      sessionId: room.sessionId,
      reconnectionToken: room.reconnectionToken,
      get isOpen() {
        return !isCut && room.isOpen;
      },
      onStateChange: (listener) =>
        room.onStateChange((state) => {
          if (!isCut && this.pass('state received')) listener(isAccountMissing ? { ...state, player: {} } : state);
        }),
      onMessage: (listener) =>
        room.onMessage((type, data) => {
          const { msgId, bodies } = fromBinary(NsMessageSchema, data);
          if (isCut || !this.pass(`${bodies.map(({ mid }) => nameOf(mid)).join(' ')} received`)) return;
          if (isRefused({ bodies })) this.loseFiles();
          const fault = this.roomFaults.get(msgId);
          if (!fault) listener(type, data);
          else if (fault === 'late') void this.later(LATE_SECONDS).then(() => isCut || listener(type, data));
        }),
      onLeave(listener) {
        leaveListeners.push(listener);
        room.onLeave(listener);
      },
      onError: (listener) => room.onError(listener),
      sendBytes: (type, bytes) => {
        const { head, body } = fromBinary(NcMessageSchema, bytes);
        const name = nameOf(body?.mid);
        const id = head?.msgId ?? '';
        this.requests.room.add(name);
        const fault = this.take(name);
        if (fault) this.roomFaults.set(id, fault);
        if (isCut) this.lostRequests.add(id);
        else {
          this.lostRequests.delete(id);
          sentRequests.add(id);
          room.sendBytes(type, bytes);
        }
        this.pass(name);
      },
      close: (consented) => {
        this.rooms.delete(cut);
        room.close(consented);
      },
    };
  }

  private loseFiles(): void {
    this.areFilesMissing = this.secondsWithoutFiles > 0;
    void this.later(this.secondsWithoutFiles).then(() => {
      this.areFilesMissing = false;
    });
  }

  private get isOffline(): boolean {
    return this.openCuts > 0 || this.isSuspended;
  }

  private take(name: string): RequestFault | undefined {
    return this.faults.get(name)?.shift();
  }

  /** Counts a step. Returns false if the connection is lost now. */
  private pass(step: string): boolean {
    this.steps.push(step);
    if (this.steps.length === this.closeStep) {
      this.game.endAbruptly();
      this.game.hasReloaded = true;
      return false;
    }
    const seconds = this.cuts.get(this.steps.length);
    if (seconds === undefined) return true;
    this.openCuts++;
    for (const cut of this.rooms) cut(CONNECTION_LOST);
    void this.later(seconds).then(() => void this.openCuts--);
    return false;
  }

  private later(seconds: number): Promise<void> {
    return new Promise((run) => void this.game.host.clock.after(seconds * 1000, run));
  }
}

function refuse(): never {
  throw new Error('no connection');
}
