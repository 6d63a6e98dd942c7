import { randomUUID } from 'node:crypto';
import { RESULTS_SECONDS } from '#league/leagueMonday';
import type { EnErrorCode } from '#schema/apiMsg';
import { encode, make } from '#schema/codec';
import { idOfMessage } from '#schema/messages';
import { type EnMid, NsGameConfigSchema, NsMessageSchema, NsUserSaveDataSchema } from '#schema/pb';
import type { Account, Ban, RankSettlement } from './accounts/Account';
import type { GameServer } from './GameServer';
import { WEEK } from './league/calendar';
import { withCredit, withPayment } from './orders/payment';
import { digestOfServed } from './save/digestOf';
import { withGrant } from './save/grant';
import { SaveChange } from './save/SaveChange';
import { servedSave } from './save/servedSave';
import { type CodeDraft, giftCode } from './social/codes';
import { letterOf } from './social/letters';
import { type MailDraft, mailOf, withMail } from './social/Mail';
import type { LiveEvent, Notice } from './World';

/** Changes the state of the running server, for example for tests and for the control page. */
export class Controls {
  constructor(private readonly server: GameServer) {}

  /** Cuts the player's connection. If `unnoticed`, the server needs some seconds to detect the loss. */
  cutConnection(uid: string, unnoticed = false): void {
    this.server.sessions.room(uid)?.cutConnection(unnoticed ? this.server.lossDetectionMs : undefined);
  }

  /** Closes the player's server room, so that its session cannot be resumed. */
  async endSession(uid: string): Promise<void> {
    await this.server.sessions.room(uid)?.disconnect();
  }

  /** Deletes the player's account with its save and session. Returns false if the account does not exist. */
  deleteAccount(uid: string): Promise<boolean> {
    return this.server.sessions.deleteAccount(uid);
  }

  refuseNext(code: EnErrorCode, mid?: EnMid): void {
    this.server.faults.refuseNext(code, mid);
  }

  loseNextResponse(mid?: EnMid): void {
    this.server.faults.loseNextResponse(mid);
  }

  delayResponses(milliseconds: number): void {
    this.server.faults.delayResponses(milliseconds);
  }

  /** Delays each change by a request. Until it is stored, the server sends the old save, as a busy database does. */
  delayStorage(milliseconds: number): void {
    this.server.faults.delayStorage(milliseconds);
  }

  holdResponses(): void {
    this.server.faults.holdResponses();
  }

  releaseResponses(): void {
    this.server.faults.releaseResponses();
  }

  forwardClock(seconds: number): void {
    this.server.world.forward(seconds);
  }

  setMaintenance(on: boolean): void {
    this.server.world.maintenance = on;
  }

  /** Simulates that Apple or QQ reviews the game. Pages notice it when they are reloaded. */
  setReview(on: boolean): void {
    this.server.world.versionConfig.enableIosReview = on;
  }

  /** Bans the player and ends the session, or lifts the ban if `ban` is undefined. */
  ban(uid: string, ban: Ban | undefined): void {
    this.change(uid, (account) => ({ ...account, ban }));
    if (ban) void this.endSession(uid);
  }

  /** Replaces the events of the calendar. Without a list, the calendar is used again. */
  setEvents(events?: readonly LiveEvent[]): void {
    this.server.world.events = events;
    this.server.sessions.refreshAll();
  }

  setNotices(notices: readonly Notice[]): void {
    this.server.world.notices = notices;
    this.server.sessions.refreshAll();
  }

  /**
   * Sends a mail to one player, or to all players if `uid` is "all". `mail` can also be the id of a letter in
   * content/mails.json.
   */
  writeMail(uid: string, mail: MailDraft | string): void {
    const { accounts, tables, world } = this.server;
    const now = world.clock.now();
    const written = typeof mail === 'string' ? letterOf(mail, now, tables) : mailOf(mail, now, tables);
    const readers = uid === 'all' ? accounts.all().map((account) => account.uid) : [uid];
    for (const reader of readers) this.change(reader, (account) => withMail(account, written));
  }

  writeCode(code: string, draft: CodeDraft): void {
    const { tables, world } = this.server;
    world.writeCode(giftCode(code, draft, world.clock.now(), tables));
  }

  /** Replaces tables on the server and in all games. The keys are table names, the values are the new rows. */
  setTables(tables: Readonly<Record<string, readonly object[]>>): void {
    this.server.world.config = make(NsGameConfigSchema, tables);
    this.server.sessions.refreshAll();
  }

  /** Adds the result of an ended ranking to the account, so that the player can claim its reward. */
  settleRanking(uid: string, settlement: RankSettlement): void {
    this.change(uid, (account) => ({ ...account, settlements: [...account.settlements, settlement] }));
  }

  /** Evaluates the player's rankings of live events now, as if they had ended. The league is not included. */
  settleRankings(uid: string): void {
    this.change(uid, (account) => this.server.rankings.withEndedLists(account, Number.POSITIVE_INFINITY));
  }

  /** Ends the current week of the league: moves the clock to the next Monday, 05:01 in UTC+8. */
  settleLeague(): void {
    const { world, rankings } = this.server;
    world.forward(rankings.league.week + WEEK + RESULTS_SECONDS + 60 - world.clock.now());
  }

  pay(uid: string, orderId: string): void {
    this.change(uid, (account) => withPayment(account, orderId, this.server.paymentContext));
  }

  /** Reports money that the player has paid to WeChat. */
  topUp(uid: string, fen: number, paymentId: string = randomUUID()): void {
    this.change(uid, (account) => withCredit(account, fen, paymentId));
  }

  /** Adds resources and items to a player's save, and tells the player's page about it if one is open. */
  giveGoods(
    uid: string,
    resources: Readonly<Record<string, number>>,
    items: Readonly<Record<string, number>> = {},
  ): void {
    this.change(uid, (account) => {
      const change = new SaveChange(account.save.parts);
      for (const [type, amount] of Object.entries(resources)) change.addResource(Number(type), amount);
      for (const [itemId, count] of Object.entries(items)) change.addItem(itemId, count);
      const given = withGrant(account, change.changedParts());
      this.push(given);
      return given;
    });
  }

  /** Tells the player's page that the save has changed. The game must fetch it. */
  private push(account: Account): void {
    const part = make(NsUserSaveDataSchema, { sign: digestOfServed(servedSave(account).data) });
    const body = { mid: idOfMessage(part), body: encode(NsUserSaveDataSchema, part) };
    const message = make(NsMessageSchema, { sTime: this.server.world.clock.now(), bodies: [body] });
    this.server.sessions.room(account.uid)?.push(encode(NsMessageSchema, message));
  }

  private change(uid: string, make: (account: Account) => Account): void {
    const account = this.server.accounts.find(uid);
    if (!account) throw new Error(`There is no account ${uid}`);
    void this.server.accounts.keep(make(account));
    this.server.sessions.refreshAll();
  }
}
