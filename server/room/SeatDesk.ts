import { ServerError } from '@colyseus/core';
import { isTicketOf, readTicket, TICKET_LIFETIME_SECONDS } from '#net/joinTicket';
import { EnErrorCode, pbVersion } from '#schema/apiMsg';
import type { NsMessage } from '#schema/pb';
import type { Account } from '../accounts/Account';
import type { AccountStore } from '../accounts/AccountStore';
import type { Faults } from '../Faults';
import type { MessageDesk } from '../MessageDesk';
import { Recent } from '../Recent';
import type { Rankings } from '../rank/Rankings';
import type { ServerLog } from '../ServerLog';
import { md5 } from '../sign';
import { countGuest, invited } from '../social/invites';
import type { World } from '../World';
import { fillState, refreshAccount, refreshWorld } from './roomState';
import type { KeptSeat, SeatBook } from './SeatBook';
import type { SingleRoom } from './SingleRoom';

const TOKEN = 1;
const GUEST = 2;
const FIRST_CHANNEL = 5;
const LAST_CHANNEL = 17;
/** What of a channel's proof stays the same from login to login; the first that is there counts. */
const PLAYER_IDS = ['openId', 'playerId', 'channelUid', 'userId', 'uid', 'authCode', 'userToken', 'token'];

/** Who may take a seat: an account that has proven itself, or somebody new. */
export interface Admission {
  readonly uid: string;
  readonly channelKey: string;
  /** He came by a ticket or kept his seat: nobody who has caught either shall learn the token from it. */
  readonly hasToken?: boolean;
  /** Whose link a newcomer opened. */
  readonly inviter?: string;
}

/** How the server takes newcomers in. */
export interface DoorOptions {
  /** New players have seen the opening story. */
  readonly watchedStory?: boolean | undefined;
  /** Believes what a channel is said to tell of a player; for tests alone, since nothing here can prove it. */
  readonly trustChannels?: boolean | undefined;
}

interface JoinOptions {
  readonly type: number;
  readonly vPb: number;
  readonly data: object;
  readonly inviter: string;
}

/** Admits players to their rooms and knows who sits where: one seat an account, the newest one wins. */
export class SeatDesk {
  /** The server stops: whoever sits here may come back to the same seat. */
  isClosing = false;
  private readonly rooms = new Map<string, SingleRoom>();
  private readonly usedTickets: Recent<true>;

  constructor(
    private readonly accounts: AccountStore,
    private readonly world: World,
    private readonly rankings: Rankings,
    private readonly messages: MessageDesk,
    private readonly faults: Faults,
    private readonly log: ServerLog,
    private readonly door: DoorOptions,
    private readonly book: SeatBook,
  ) {
    this.usedTickets = new Recent(2 * TICKET_LIFETIME_SECONDS, () => world.clock.now());
  }

  room(uid: string): SingleRoom | undefined {
    return this.rooms.get(uid);
  }

  admit(ticket: string | undefined, options: unknown): Admission {
    const { type, vPb, data, inviter } = readOptions(options);
    this.checkOpen();
    if (vPb !== pbVersion) throw refuse(EnErrorCode.CODE_INVALID_PB_VERSION, 'the game is out of date');
    if (type === GUEST) return { uid: '', channelKey: '', inviter };
    if (type >= FIRST_CHANNEL && type <= LAST_CHANNEL) return { ...this.admitChannel(type, data), inviter };
    if (type !== TOKEN) throw refuse(EnErrorCode.CODE_INVALID_LOGIN_TYPE, 'unknown login type');
    return { ...this.unbanned(this.holderOf(ticket)), hasToken: true };
  }

  /** The seat is taken at once; resolves when a new account is on the disk. */
  async sit(room: SingleRoom, { uid, channelKey, hasToken, inviter = '' }: Admission): Promise<void> {
    if (room.uid) throw refuse(EnErrorCode.CODE_SERVER_ROOM_FULL, 'the seat is taken');
    const known = this.accounts.find(uid);
    const account = known ? this.rankings.welcomed(known) : this.newAccount(channelKey, inviter);
    const other = this.rooms.get(account.uid);
    // A socket that its player has given up may still come when he is in by another.
    if (other && other.place > room.place) throw refuse(EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE, 'a later login sits');
    this.rooms.set(account.uid, room);
    room.uid = account.uid;
    void other?.disconnect(EnErrorCode.CODE_ACCOUNT_LOGIN_ELSEWHERE);
    const isNew = !known && account.save.version === 0;
    fillState(room.state, account, this.world, isNew, hasToken ? '' : account.token);
    room.shown = account;
    room.events = this.world.events;
    this.log.info(`${account.uid} takes a seat${known ? '' : ', a new account'}`);
    if (account !== known) await this.accounts.keep(account);
  }

  private newAccount(channelKey: string, inviter: string): Account {
    const host = this.accounts.find(inviter);
    const account = this.accounts.create(channelKey, this.door.watchedStory);
    return host ? invited(account, host) : account;
  }

  /** The seat that this token gives back, though its room ended with the server. */
  keptSeat(roomId: string, token: string): KeptSeat | undefined {
    const seat = this.book.find(roomId, token);
    const account = seat && this.accounts.find(seat.uid);
    return account && !account.ban && !this.world.maintenance ? seat : undefined;
  }

  /** Whoever comes back to his seat is refused like anybody who comes in. */
  checkReturn({ uid }: SingleRoom): void {
    this.checkOpen();
    const account = this.accounts.find(uid);
    if (account) this.unbanned(account);
  }

  /** A page that was loaded again takes its old seat, and wants to hear of the prizes that have become due since. */
  welcomeBack(room: SingleRoom): void {
    const known = this.accounts.find(room.uid);
    const account = known && this.rankings.welcomed(known);
    if (account && account !== known) void this.accounts.keep(account);
    this.refresh(room);
  }

  /** Each return changes the token. */
  noteSeat({ uid, roomId }: SingleRoom, sessionId: string, token: string): void {
    this.book.write({ uid, roomId, sessionId }, token);
  }

  connectionLost({ uid, state }: SingleRoom): void {
    this.log.info(`${uid} lost the connection`);
    // The next page would start all over.
    if (state.player) state.player.userInfo.isNew = false;
  }

  leave(room: SingleRoom): void {
    if (this.rooms.get(room.uid) !== room) return;
    this.rooms.delete(room.uid);
    if (!this.isClosing) this.book.remove(room.uid);
  }

  async answer(room: SingleRoom, bytes: Uint8Array, send: (reply: NsMessage) => void): Promise<void> {
    const { mid, message, isProven } = await this.messages.answer(bytes, room.uid);
    const account = isProven && this.accounts.find(room.uid);
    if (account) countGuest(account, this.accounts);
    // It has arrived. Whoever comes back to the seat later may have caught no more than the way there.
    if (isProven && room.state.player.userInfo.token) room.state.player.userInfo.token = '';
    this.show(room);
    // Whoever plays on over a midnight hears of the day's events with his next message.
    if (room.events !== this.world.events) this.showWorld(room);
    this.faults.answer(mid, () => send(message));
    room.tell();
  }

  /** Brings the state up to date with account and world. */
  refresh(room: SingleRoom): void {
    if (!room.shown) return;
    this.show(room);
    this.showWorld(room);
    room.tell();
  }

  refreshAll(): void {
    for (const room of this.rooms.values()) this.refresh(room);
  }

  private showWorld(room: SingleRoom): void {
    refreshWorld(room.state, this.world);
    room.events = this.world.events;
  }

  private show(room: SingleRoom): void {
    const account = this.accounts.find(room.uid);
    if (!account || account === room.shown) return;
    refreshAccount(room.state, account, room.shown);
    room.shown = account;
  }

  /** The account that a ticket names. Each ticket opens once, and only soon after it was made. */
  private holderOf(text = ''): Account {
    const ticket = readTicket(text);
    const account = ticket && this.accounts.find(ticket.uid);
    // To be called unknown would make the game forget the account; so it tries again later.
    if (ticket && !account && this.accounts.isDamaged(ticket.uid))
      throw refuse(EnErrorCode.CODE_SYSTEM_ERROR, 'the account cannot be read now');
    if (!ticket || !account || !isTicketOf(ticket, account.token))
      throw refuse(EnErrorCode.CODE_INVALID_TOKEN, 'invalid token');
    const now = this.world.clock.now();
    // A device whose clock is off learns the time from this refusal.
    // As it was read: the same ticket can be written in several ways.
    const key = [ticket.uid, ticket.cTime, ticket.nonce].join('.');
    if (Math.abs(now - ticket.cTime) > TICKET_LIFETIME_SECONDS || this.usedTickets.get(key))
      throw refuse(EnErrorCode.CODE_MATCHMAKE_EXPIRED, String(now));
    this.usedTickets.set(key, true);
    return account;
  }

  private admitChannel(type: number, data: object): Admission {
    if (!this.door.trustChannels) throw refuse(EnErrorCode.CODE_INVALID_LOGIN_TYPE, 'this login cannot be proved');
    const channelKey = md5(
      type,
      PLAYER_IDS.map((name) => Reflect.get(data, name)).find(Boolean) ?? JSON.stringify(data),
    );
    const account = this.accounts.findByChannel(channelKey);
    return account ? this.unbanned(account) : { uid: '', channelKey };
  }

  private checkOpen(): void {
    if (this.world.maintenance) throw refuse(EnErrorCode.CODE_SERVER_CLOSED, 'maintenance');
  }

  private unbanned({ uid, channelKey, ban }: Account): Admission {
    // Without a reason he reads his id, which support asks for.
    if (ban) throw refuse(ban.code, ban.text || uid);
    return { uid, channelKey };
  }
}

function readOptions(options: unknown): JoinOptions {
  const { type, vPb, data, inviteUid } = (typeof options === 'object' && options ? options : {}) as Record<
    string,
    unknown
  >;
  return {
    type: Number(type),
    vPb: Number(vPb),
    data: typeof data === 'object' && data ? data : {},
    inviter: String(inviteUid ?? ''),
  };
}

/** The matchmaker hands code and text to the client; without a text it would take the refusal for a seat. */
function refuse(code: EnErrorCode, text: string): ServerError {
  return new ServerError(code, text || EnErrorCode[code]);
}
