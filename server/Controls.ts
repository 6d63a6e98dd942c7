import { randomUUID } from 'node:crypto';
import type { EnErrorCode } from '#schema/apiMsg';
import { encode, make } from '#schema/codec';
import { idOfMessage } from '#schema/messages';
import { type EnMid, NsGameConfigSchema, NsMessageSchema, NsUserSaveDataSchema } from '#schema/pb';
import type { Account, Ban, RankSettlement } from './accounts/Account';
import type { GameServer } from './GameServer';
import { changeWith, type Goods } from './gifts/goods';
import { RESULTS, WEEK } from './league/calendar';
import { withPayment } from './orders/payment';
import type { SaveChange } from './save/SaveChange';
import { joinSave } from './save/saveParts';
import { type CodeDraft, giftCode } from './social/codes';
import { letterOf } from './social/letters';
import { type MailDraft, mailOf, withMail } from './social/Mail';
import type { LiveEvent, Notice } from './World';

/** The switches of the server, for tests and for people who try things out. */
export class Controls {
  constructor(private readonly server: GameServer) {}

  /** Cuts the player's connection; unnoticed, the server believes that it still stands. */
  cut(uid: string, unnoticed = false): void {
    this.server.seats.room(uid)?.cut(unnoticed);
  }

  /** The player's room is gone, as after a restart. */
  async forgetRoom(uid: string): Promise<void> {
    await this.server.seats.room(uid)?.disconnect();
  }

  /** The player, the save and the seat are gone for good. */
  async deleteAccount(uid: string): Promise<boolean> {
    await this.forgetRoom(uid);
    const { accounts, rankings } = this.server;
    const account = accounts.find(uid);
    if (account) await Promise.all(rankings.matches.rooms.matesWithout(account).map((mate) => accounts.keep(mate)));
    return accounts.delete(uid);
  }

  refuseNext(code: EnErrorCode, mid?: EnMid): void {
    this.server.faults.refuseNext(code, mid);
  }

  loseNextAnswer(mid?: EnMid): void {
    this.server.faults.loseNextAnswer(mid);
  }

  delayAnswers(milliseconds: number): void {
    this.server.faults.delayAnswers(milliseconds);
  }

  holdAnswers(): void {
    this.server.faults.holdAnswers();
  }

  releaseAnswers(): void {
    this.server.faults.releaseAnswers();
  }

  /** Moves the time of everybody, midnight included. */
  forwardClock(seconds: number): void {
    this.server.world.forward(seconds);
  }

  announceMaintenance(on: boolean): void {
    this.server.world.maintenance = on;
  }

  ban(uid: string, ban: Ban | undefined): void {
    this.change(uid, (account) => ({ ...account, ban }));
  }

  /** In place of those of the calendar, which comes back with no list. */
  setEvents(events?: readonly LiveEvent[]): void {
    this.server.world.events = events;
    this.server.seats.refreshAll();
  }

  setNotices(notices: readonly Notice[]): void {
    this.server.world.notices = notices;
    this.server.seats.refreshAll();
  }

  /** To one player, or with "all" to everybody: a mail, or the letter of that name in content/mails.json. */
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

  /** Rows by table, replacing those tables in every running game. */
  setTables(tables: Readonly<Record<string, readonly object[]>>): void {
    this.server.world.config = make(NsGameConfigSchema, tables);
    this.server.seats.refreshAll();
  }

  /** A reward of an ended ranking becomes due. */
  settleRanking(uid: string, settlement: RankSettlement): void {
    this.change(uid, (account) => ({ ...account, settlements: [...account.settlements, settlement] }));
  }

  /** Settles all rankings of a player as if they ended now; he hears of it at his next login. */
  settleRankings(uid: string): void {
    this.change(uid, (account) => this.server.rankings.settled(account, Number.POSITIVE_INFINITY));
  }

  /** Goes to the Monday morning on which the league's results are on the table and regions can be changed. */
  settleLeague(): void {
    const { world, rankings } = this.server;
    world.forward(rankings.league.week + WEEK + RESULTS + 60 - world.clock.now());
  }

  pay(uid: string, orderId: string): void {
    this.change(uid, (account) => withPayment(account, orderId, this.server.till));
  }

  /** The player has bought credit at the runtime. */
  topUp(uid: string, fen: number): void {
    this.change(uid, (account) => ({ ...account, credit: { ...account.credit, fen: account.credit.fen + fen } }));
  }

  /** Gives as support staff would: a running game hears of it at once, any other with its next save. */
  giveGoods(
    uid: string,
    resources: Readonly<Record<string, number>>,
    items: Readonly<Record<string, number>> = {},
  ): void {
    const goods: Goods = { id: randomUUID(), resources, items };
    this.change(uid, (account) => ({ ...account, goods: [...account.goods, goods] }));
    const account = this.server.accounts.find(uid);
    if (account) this.push(account, changeWith(account, goods));
  }

  private push(account: Account, change: SaveChange): void {
    const part = make(NsUserSaveDataSchema, { data: joinSave(change.changed()), sign: '' });
    const body = { mid: idOfMessage(part), body: encode(NsUserSaveDataSchema, part) };
    const message = make(NsMessageSchema, { sTime: this.server.world.clock.now(), bodies: [body] });
    this.server.seats.room(account.uid)?.push(encode(NsMessageSchema, message));
  }

  private change(uid: string, make: (account: Account) => Account): void {
    const account = this.server.accounts.find(uid);
    if (!account) throw new Error(`There is no account ${uid}`);
    void this.server.accounts.keep(make(account));
    this.server.seats.refreshAll();
  }
}
