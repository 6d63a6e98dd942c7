import { randomBytes, randomInt } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Operation } from '#schema/pb';
import type { Disk, FileWrite } from '../Disk';
import { damagedPath, readStored } from '../readStored';
import type { ServerLog } from '../ServerLog';
import { newSave } from '../save/newSave';
import type { SaveParts } from '../save/saveParts';
import { type Account, noRecords } from './Account';
import { AccountIndex } from './AccountIndex';
import { accountText, readAccount } from './accountText';

const isUid = (uid: string): boolean => /^\d{1,12}$/.test(uid);

/** Stores each account in a file of its own. */
export class AccountStore {
  private readonly accounts = new Map<string, Account>();
  private readonly indexes: AccountIndex[] = [];
  /** Ids of deleted accounts. They stay deleted even if a request that is still running tries to store them. */
  private readonly deleted = new Set<string>();
  private readonly channels = this.indexBy(({ channelKey }) => (channelKey ? [channelKey] : []));
  private readonly receipts = this.indexBy(({ receipts }) => receipts);

  constructor(
    private readonly folder: string,
    private readonly disk: Disk,
    /** Returns the Unix time in seconds. */
    private readonly now: () => number,
    private readonly serverLog: ServerLog,
    /** Save with which new accounts start. */
    private readonly played?: SaveParts,
    private readonly newUid = (): number => randomInt(100_000_000, 1_000_000_000),
  ) {
    mkdirSync(folder, { recursive: true });
    // Loads all accounts, because `all` and the indexes contain only loaded accounts.
    for (const name of readdirSync(folder)) this.reload(/^(\d+)\.json$/.exec(name)?.[1] ?? '');
  }

  find(uid: string): Account | undefined {
    if (this.deleted.has(uid)) return undefined;
    const known = this.accounts.get(uid);
    if (known || !isUid(uid) || !existsSync(this.file(uid))) return known;
    const account = readStored(this.file(uid), (text) => readAccount(uid, text), this.serverLog);
    if (account) this.put(account);
    return account;
  }

  /** True if the account's file had invalid content and was renamed. It can be repaired by hand. */
  isDamaged(uid: string): boolean {
    return isUid(uid) && existsSync(damagedPath(this.file(uid)));
  }

  indexBy(keysOf: (account: Account) => readonly string[]): AccountIndex {
    const index = new AccountIndex(keysOf, (uid) => this.find(uid));
    this.indexes.push(index);
    for (const account of this.accounts.values()) index.put(account);
    return index;
  }

  /** Returns the account of a player who logged in through a channel. */
  findByChannel(channelKey: string): Account | undefined {
    return this.channels.of(channelKey)[0];
  }

  /** True if any player has paid with the receipt that has this hash. */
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
      save: { ...newSave(watchedStory, this.played), time: this.now() },
    };
    void this.keep(account);
    return account;
  }

  /**
   * Stores an account. Resolves when it is on the disk.
   * `giver` is a second account that has changed, for example that of a player who has given a card. `giver` and
   * `files` are written first, so that a crash cannot duplicate a gift or reward.
   */
  keep(account: Account, giver?: Account, files: readonly FileWrite[] = []): Promise<void> {
    const accounts = [giver, account].flatMap((each) => (each && !this.deleted.has(each.uid) ? [each] : []));
    for (const each of accounts) this.put(each);
    const written = this.disk.write([...files, ...accounts.map((each) => this.fileWriteOf(each))]);
    // If the write fails, reads the accounts from the disk again, except those that have changed meanwhile.
    written.catch(() => {
      for (const each of accounts) if (this.accounts.get(each.uid) === each) this.reload(each.uid);
    });
    return written;
  }

  /** Appends the gains reported by the game to the player's ledger file, with the version of the save. */
  async log(uid: string, version: number, gains: readonly Operation[]): Promise<void> {
    if (gains.length === 0 || this.deleted.has(uid)) return;
    const rows = gains.map(({ type, id, source, change }) =>
      [this.now(), version, type, id, source, change].join('\t'),
    );
    await this.disk.append(this.ledger(uid), `${rows.join('\n')}\n`);
  }

  deleteLog(uid: string): Promise<void> {
    return this.disk.remove(this.ledger(uid));
  }

  async delete(uid: string): Promise<boolean> {
    const account = this.find(uid);
    if (!account) return false;
    this.deleted.add(uid);
    this.removeFromMemory(uid);
    try {
      await Promise.all([this.disk.remove(this.file(uid)), this.deleteLog(uid)]);
    } catch (error) {
      this.deleted.delete(uid);
      this.reload(uid);
      throw error;
    }
    return true;
  }

  /** Unix time in seconds at which any player was last active. */
  get lastSeen(): number {
    return this.all().reduce((last, account) => Math.max(last, account.lastSeen), 0);
  }

  all(): readonly Account[] {
    return [...this.accounts.values()];
  }

  /** Removes the account from memory and reads it from its file again. */
  private reload(uid: string): void {
    this.removeFromMemory(uid);
    try {
      this.find(uid);
    } catch (error) {
      // The next call of `find` tries to read the account again.
      this.serverLog.error(`The account ${uid} could not be read`, error);
    }
  }

  private put(account: Account): void {
    this.accounts.set(account.uid, account);
    for (const index of this.indexes) index.put(account);
  }

  private removeFromMemory(uid: string): void {
    this.accounts.delete(uid);
    for (const index of this.indexes) index.remove(uid);
  }

  private freeUid(): string {
    for (;;) {
      const uid = String(this.newUid());
      if (!this.find(uid) && !this.deleted.has(uid) && !this.isDamaged(uid)) return uid;
    }
  }

  private fileWriteOf(account: Account): FileWrite {
    return { path: this.file(account.uid), text: () => accountText(account) };
  }

  private file(uid: string): string {
    return join(this.folder, `${uid}.json`);
  }

  private ledger(uid: string): string {
    return join(this.folder, `${uid}.ledger.tsv`);
  }
}
