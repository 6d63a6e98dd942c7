import { randomBytes, randomInt } from 'node:crypto';
import { appendFileSync, existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import type { Operation } from '#schema/pb';
import { newSave } from '../save/newSave';
import { writeWhole } from '../writeFile';
import { type Account, noRecords } from './Account';
import { accountText, readAccount } from './accountText';

const isUid = (uid: string): boolean => /^\d{1,12}$/.test(uid);

/** Keeps the accounts, one file each; whoever gets an answer can be sure that it is on the disk. */
export class AccountStore {
  private readonly accounts = new Map<string, Account>();
  private channelKeys: Map<string, string> | undefined;

  constructor(
    private readonly folder: string,
    /** Seconds. */
    private readonly now: () => number,
  ) {
    mkdirSync(folder, { recursive: true });
  }

  find(uid: string): Account | undefined {
    const known = this.accounts.get(uid);
    if (known || !isUid(uid) || !existsSync(this.file(uid))) return known;
    const account = readAccount(readFileSync(this.file(uid), 'utf8'));
    this.accounts.set(uid, account);
    return account;
  }

  /** The account of a player whom a channel knows. */
  findByChannel(channelKey: string): Account | undefined {
    this.channelKeys ??= new Map(this.all().map((account) => [account.channelKey, account.uid]));
    const uid = channelKey && this.channelKeys.get(channelKey);
    return uid ? this.find(uid) : undefined;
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
      save: newSave(uid, token, watchedStory),
    };
    this.keep(account);
    if (channelKey) this.channelKeys?.set(channelKey, uid);
    return account;
  }

  keep(account: Account): void {
    writeWhole(this.file(account.uid), accountText(account));
    this.accounts.set(account.uid, account);
  }

  /** The ledger: every gain that a player reported, with the save's version that brought it. */
  log(uid: string, version: number, gains: readonly Operation[]): void {
    if (gains.length === 0) return;
    const rows = gains.map(({ type, id, source, change }) =>
      [this.now(), version, type, id, source, change].join('\t'),
    );
    appendFileSync(join(this.folder, `${uid}.ledger.tsv`), `${rows.join('\n')}\n`);
  }

  delete(uid: string): boolean {
    const account = this.find(uid);
    if (!account) return false;
    rmSync(this.file(uid));
    rmSync(join(this.folder, `${uid}.ledger.tsv`), { force: true });
    this.accounts.delete(uid);
    this.channelKeys?.delete(account.channelKey);
    return true;
  }

  all(): Account[] {
    const uids = readdirSync(this.folder).flatMap((name) => /^(\d+)\.json$/.exec(name)?.[1] ?? []);
    return uids.flatMap((uid) => this.find(uid) ?? []);
  }

  private freeUid(): string {
    for (;;) {
      const uid = String(randomInt(100_000_000, 1_000_000_000));
      if (!this.find(uid)) return uid;
    }
  }

  private file(uid: string): string {
    return join(this.folder, `${uid}.json`);
  }
}
