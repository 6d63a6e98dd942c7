import { randomBytes, randomInt } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Operation } from '#schema/pb';
import type { Disk, Page } from '../Disk';
import { damaged, readStored } from '../readStored';
import type { ServerLog } from '../ServerLog';
import { newSave } from '../save/newSave';
import type { SaveParts } from '../save/saveParts';
import { type Account, noRecords } from './Account';
import { AccountIndex } from './AccountIndex';
import { accountText, readAccount } from './accountText';

const isUid = (uid: string): boolean => /^\d{1,12}$/.test(uid);

/** Keeps the accounts, one file each. Whoever waits for `keep` can be sure that the account is on the disk. */
export class AccountStore {
  private readonly accounts = new Map<string, Account>();
  private readonly indexes: AccountIndex[] = [];
  /** Nothing brings them back, not even what friends do with them as they go. */
  private readonly deleted = new Set<string>();
  private readonly channels = this.indexBy(({ channelKey }) => (channelKey ? [channelKey] : []));
  private readonly receipts = this.indexBy(({ receipts }) => receipts);

  constructor(
    private readonly folder: string,
    private readonly disk: Disk,
    /** Seconds. */
    private readonly now: () => number,
    private readonly serverLog: ServerLog,
    /** New accounts go on from it. */
    private readonly played?: SaveParts,
    private readonly newUid = (): number => randomInt(100_000_000, 1_000_000_000),
  ) {
    mkdirSync(folder, { recursive: true });
    // All at once, so that nobody waits for it later.
    for (const name of readdirSync(folder)) this.recall(/^(\d+)\.json$/.exec(name)?.[1] ?? '');
  }

  find(uid: string): Account | undefined {
    if (this.deleted.has(uid)) return undefined;
    const known = this.accounts.get(uid);
    if (known || !isUid(uid) || !existsSync(this.file(uid))) return known;
    const account = readStored(this.file(uid), (text) => readAccount(uid, text), this.serverLog);
    if (account) this.put(account);
    return account;
  }

  /** There was such an account, and a person may bring it back. */
  isDamaged(uid: string): boolean {
    return isUid(uid) && existsSync(damaged(this.file(uid)));
  }

  indexBy(keysOf: (account: Account) => readonly string[]): AccountIndex {
    const index = new AccountIndex(keysOf, (uid) => this.find(uid));
    this.indexes.push(index);
    for (const account of this.accounts.values()) index.put(account);
    return index;
  }

  /** The account of a player whom a channel knows. */
  findByChannel(channelKey: string): Account | undefined {
    return this.channels.of(channelKey)[0];
  }

  /** Somebody has paid with this receipt. */
  hasReceipt(receipt: string): boolean {
    return this.receipts.count(receipt) > 0;
  }

  create(channelKey = '', watchedStory = true): Account {
    const uid = this.freeUid();
    const token = randomBytes(24).toString('base64url');
    const account: Account = {
      uid,
      token,
      channelKey,
      created: this.now(),
      lastSeen: this.now(),
      ...noRecords,
      claimed: [],
      save: { ...newSave(uid, token, watchedStory, this.played), time: this.now() },
    };
    void this.keep(account);
    return account;
  }

  /**
   * `giver` has something less now, and `pages` tell of what was used up: all of it is on the disk before the account that
   * has got it.
   */
  keep(account: Account, giver?: Account, pages: readonly Page[] = []): Promise<void> {
    const accounts = [giver, account].flatMap((each) => (each && !this.deleted.has(each.uid) ? [each] : []));
    for (const each of accounts) this.put(each);
    const written = this.disk.write([...pages, ...accounts.map((each) => this.pageOf(each))]);
    // After a failure the disk's word counts.
    written.catch(() => {
      for (const each of accounts) if (this.accounts.get(each.uid) === each) this.recall(each.uid);
    });
    return written;
  }

  /** The ledger: every gain that a player reported, with the save's version that brought it. */
  async log(uid: string, version: number, gains: readonly Operation[]): Promise<void> {
    if (gains.length === 0 || this.deleted.has(uid)) return;
    const rows = gains.map(({ type, id, source, change }) =>
      [this.now(), version, type, id, source, change].join('\t'),
    );
    await this.disk.append(this.ledger(uid), `${rows.join('\n')}\n`);
  }

  async delete(uid: string): Promise<boolean> {
    const account = this.find(uid);
    if (!account) return false;
    this.deleted.add(uid);
    this.drop(uid);
    try {
      await Promise.all([this.disk.remove(this.file(uid)), this.disk.remove(this.ledger(uid))]);
    } catch (error) {
      this.deleted.delete(uid);
      this.recall(uid);
      throw error;
    }
    return true;
  }

  /** When anybody was here last. */
  get lastSeen(): number {
    return this.all().reduce((last, account) => Math.max(last, account.lastSeen), 0);
  }

  all(): readonly Account[] {
    return [...this.accounts.values()];
  }

  /** As the disk has it. */
  private recall(uid: string): void {
    this.drop(uid);
    try {
      this.find(uid);
    } catch (error) {
      // Its player makes the next try.
      this.serverLog.error(`The account ${uid} could not be read`, error);
    }
  }

  private put(account: Account): void {
    this.accounts.set(account.uid, account);
    for (const index of this.indexes) index.put(account);
  }

  private drop(uid: string): void {
    this.accounts.delete(uid);
    for (const index of this.indexes) index.remove(uid);
  }

  private freeUid(): string {
    for (;;) {
      const uid = String(this.newUid());
      if (!this.find(uid) && !this.deleted.has(uid) && !this.isDamaged(uid)) return uid;
    }
  }

  private pageOf(account: Account): Page {
    return { path: this.file(account.uid), text: () => accountText(account) };
  }

  private file(uid: string): string {
    return join(this.folder, `${uid}.json`);
  }

  private ledger(uid: string): string {
    return join(this.folder, `${uid}.ledger.tsv`);
  }
}
