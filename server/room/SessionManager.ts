import { ServerError } from '@colyseus/core';
import { isTicketOf, readTicket, TICKET_LIFETIME_SECONDS } from '#net/joinTicket';
import { ELoginType } from '#platform/login/ELoginType';
import { EnErrorCode, pbVersion } from '#schema/apiMsg';
import type { NsMessage } from '#schema/pb';
import { type Account, tokensOf } from '../accounts/Account';
import type { AccountIndex } from '../accounts/AccountIndex';
import type { AccountStore } from '../accounts/AccountStore';
import { DELETION_SECONDS } from '../accounts/deletion';
import { ExpiringMap } from '../ExpiringMap';
import type { Faults } from '../Faults';
import type { RequestProcessor } from '../RequestProcessor';
import type { Rankings } from '../rank/Rankings';
import type { ServerLog } from '../ServerLog';
import { md5 } from '../sign';
import { countGuest, withInviter } from '../social/invites';
import type { World } from '../World';
import { fillState, refreshAccount, refreshWorld } from './roomState';
import type { SingleRoom } from './SingleRoom';

/** Key of the index that contains the accounts with a `deletionTime`. */
const DELETED = 'deleted';
/** Fields of a channel's login data that identify the player. The first one that is not empty is used. */
const PLAYER_ID_FIELDS = ['openId', 'playerId', 'channelUid', 'userId', 'uid', 'authCode', 'userToken', 'token'];

/** Result of a successful login check: the player who may join. `uid` is empty for a new player. */
interface Admission {
  readonly uid: string;
  readonly channelKey: string;
  /** Uid of the player whose invitation link was opened. Only used for new players. */
  readonly inviter?: string;
}

export interface LoginOptions {
  /** True if new players do not see the opening story. True by default. */
  readonly watchedStory?: boolean | undefined;
  /** True if channel logins are accepted without proof. For tests only. */
  readonly trustChannels?: boolean | undefined;
  /** True if login tickets are ignored, as on a server that does not know them. For tests only. */
  readonly ignoresTickets?: boolean | undefined;
}

interface JoinOptions {
  readonly type: number;
  readonly vPb: number;
  readonly data: object;
  readonly inviter: string;
}

/** Logs players in and keeps their sessions. Each account has one session, which a new login must continue. */
export class SessionManager {
  private readonly activeRooms = new Map<string, SingleRoom>();
  private readonly usedTickets: ExpiringMap<true>;
  private readonly deletedAccounts: AccountIndex;

  constructor(
    private readonly accounts: AccountStore,
    private readonly world: World,
    private readonly rankings: Rankings,
    private readonly requestProcessor: RequestProcessor,
    private readonly faults: Faults,
    private readonly log: ServerLog,
    private readonly loginOptions: LoginOptions,
  ) {
    this.deletedAccounts = accounts.indexBy(({ deletionTime }) => (deletionTime === undefined ? [] : [DELETED]));
    this.usedTickets = new ExpiringMap(2 * TICKET_LIFETIME_SECONDS, () => world.clock.now());
  }

  room(uid: string): SingleRoom | undefined {
    return this.activeRooms.get(uid);
  }

  /**
   * Starts the session of a player. Resolves when a new or changed account is on the disk, with a function that fills the
   * state of the room.
   */
  async startSession(room: SingleRoom, ticket: string | undefined, options: unknown): Promise<() => void> {
    await this.removeDeletedAccounts();
    const { uid, channelKey, inviter = '' } = this.admit(ticket, options);
    const { openSession } = this.closeConnection(uid) ?? {};
    if (openSession) throw loginError(EnErrorCode.CODE_NEED_RECONNECT_ROOM, JSON.stringify(openSession));
    const known = this.accounts.find(uid);
    const account = known ? this.rankings.withLoginUpdates(known) : this.newAccount(channelKey, inviter);
    this.activeRooms.set(account.uid, room);
    room.uid = account.uid;
    this.log.info(`${account.uid} has logged in${known ? '' : ', with a new account'}`);
    if (account !== known) await this.accounts.keep(account);
    return () => {
      const current = this.accounts.find(account.uid);
      // The account may have been deleted meanwhile.
      if (!current) return;
      fillState(room.state, current, this.world, !known && account.save.version === 0);
      room.sentAccount = current;
      room.sentEvents = this.world.events;
    };
  }

  /** Removes an account with its save and session. Returns false if the account does not exist. */
  async deleteAccount(uid: string): Promise<boolean> {
    await this.room(uid)?.disconnect();
    const account = this.accounts.find(uid);
    if (!account) return false;
    const mates = this.rankings.matches.rooms.matesAfterDeletion(account);
    await Promise.all(mates.map((mate) => this.accounts.keep(mate)));
    return this.accounts.delete(uid);
  }

  /** Removes the accounts that players have deleted long ago. */
  private async removeDeletedAccounts(): Promise<void> {
    const latest = this.world.clock.now() - DELETION_SECONDS;
    const old = this.deletedAccounts.of(DELETED).filter(({ deletionTime = latest }) => deletionTime < latest);
    await Promise.all(old.map(({ uid }) => this.deleteAccount(uid)));
  }

  private closeConnection(uid: string): SingleRoom | undefined {
    const room = this.activeRooms.get(uid);
    room?.closeConnection();
    return room;
  }

  private admit(ticket: string | undefined, options: unknown): Admission {
    const { type, vPb, data, inviter } = readOptions(options);
    if (this.world.maintenance) throw loginError(EnErrorCode.CODE_SERVER_CLOSED, 'maintenance');
    if (vPb !== pbVersion) throw loginError(EnErrorCode.CODE_INVALID_PB_VERSION, 'the game is out of date');
    if (type === ELoginType.TYPE_GUEST) return { uid: '', channelKey: '', inviter };
    if (type >= ELoginType.TYPE_WECHAT_AUTH && type in ELoginType) return { ...this.admitChannel(type, data), inviter };
    if (type !== ELoginType.TYPE_TOKEN)
      throw loginError(EnErrorCode.CODE_INVALID_LOGIN_TYPE, `the login type ${type} is unknown`);
    return this.admitUnlessBanned(this.accountOfTicket(this.loginOptions.ignoresTickets ? '' : ticket));
  }

  private newAccount(channelKey: string, inviter: string): Account {
    const inviterAccount = this.accounts.find(inviter);
    const account = this.accounts.create(channelKey, this.loginOptions.watchedStory);
    return inviterAccount ? withInviter(account, inviterAccount) : account;
  }

  /**
   * Called when a player returns to the session. Updates the state of the server room, and adds the results of rankings
   * that have ended meanwhile.
   */
  resumeSession(room: SingleRoom): void {
    const known = this.accounts.find(room.uid);
    const account = known && this.rankings.withLoginUpdates(known);
    if (account && account !== known) void this.accounts.keep(account);
    this.refresh(room);
  }

  handleLostConnection({ uid }: SingleRoom): void {
    this.log.info(`${uid} lost the connection`);
  }

  leave(room: SingleRoom): void {
    if (this.activeRooms.get(room.uid) === room) this.activeRooms.delete(room.uid);
  }

  async handleRequest(room: SingleRoom, bytes: Uint8Array, send: (reply: NsMessage) => void): Promise<void> {
    const { mid, message, isSigned } = await this.requestProcessor.process(bytes, room.uid);
    const account = isSigned && this.accounts.find(room.uid);
    if (account) countGuest(account, this.accounts);
    if (room.sentAccount) {
      this.refreshAccountState(room);
      if (room.sentEvents !== this.world.events) this.refreshWorldState(room);
    }
    this.faults.sendResponse(mid, () => send(message));
    room.broadcastPatch();
  }

  /** Updates the state of the server room from the account and the events. */
  refresh(room: SingleRoom): void {
    if (!room.sentAccount) return;
    this.refreshAccountState(room);
    this.refreshWorldState(room);
    room.broadcastPatch();
  }

  refreshAll(): void {
    for (const room of this.activeRooms.values()) this.refresh(room);
  }

  private refreshWorldState(room: SingleRoom): void {
    refreshWorld(room.state, this.world);
    room.sentEvents = this.world.events;
  }

  private refreshAccountState(room: SingleRoom): void {
    const account = this.accounts.find(room.uid);
    if (!account || account === room.sentAccount) return;
    refreshAccount(room.state, account, room.sentAccount);
    room.sentAccount = account;
  }

  /** Returns the account of a login ticket. A ticket can be used once, shortly after it was created. */
  private accountOfTicket(text = ''): Account {
    const ticket = readTicket(text);
    const account = ticket && this.accounts.find(ticket.uid);
    // The error must not be "invalid token", because the game would then forget the account.
    if (ticket && !account && this.accounts.isDamaged(ticket.uid))
      throw loginError(EnErrorCode.CODE_SYSTEM_ERROR, 'the file of this account is damaged');
    if (!ticket || !account || !tokensOf(account).some((token) => isTicketOf(ticket, token)))
      throw loginError(EnErrorCode.CODE_INVALID_TOKEN, 'invalid token');
    const now = this.world.clock.now();
    // The key of a used ticket consists of the parsed values, because the same ticket can be written in several ways.
    // The error below contains the server's time, so that a device with a wrong clock can create a valid ticket.
    const key = [ticket.uid, ticket.cTime, ticket.nonce].join('.');
    if (Math.abs(now - ticket.cTime) > TICKET_LIFETIME_SECONDS || this.usedTickets.get(key))
      throw loginError(EnErrorCode.CODE_MATCHMAKE_EXPIRED, String(now));
    this.usedTickets.set(key, true);
    return account;
  }

  private admitChannel(type: number, data: object): Admission {
    if (!this.loginOptions.trustChannels)
      throw loginError(EnErrorCode.CODE_INVALID_LOGIN_TYPE, 'this login cannot be verified');
    const playerId = PLAYER_ID_FIELDS.map((name) => Reflect.get(data, name)).find(Boolean);
    // Otherwise, all players without a proof would share one account. With "invalid token", the game would forget its
    // account.
    if (!playerId)
      throw loginError(
        EnErrorCode.CODE_INVALID_PARAM,
        `the login has no field of PLAYER_ID_FIELDS: ${PLAYER_ID_FIELDS.join(', ')}`,
      );
    const channelKey = md5(type, playerId);
    const account = this.accounts.findByChannel(channelKey);
    return account ? this.admitUnlessBanned(account) : { uid: '', channelKey };
  }

  private admitUnlessBanned({ uid, channelKey, ban }: Account): Admission {
    // If the ban has no text, the error contains the uid, which the game shows.
    if (ban) throw loginError(ban.code, ban.text || uid);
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

/**
 * Creates an error that the client receives. Its text is never empty, because the client would treat an error without a
 * text as a success.
 */
function loginError(code: EnErrorCode, text: string): ServerError {
  return new ServerError(code, text || EnErrorCode[code]);
}
