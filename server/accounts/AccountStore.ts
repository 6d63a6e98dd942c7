import { randomBytes, randomInt } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Operation } from '#schema/pb';
import type { Disk } from '../Disk';
import { newSave } from '../save/newSave';
import type { SaveParts } from '../save/saveParts';
import { type Account, noRecords } from './Account';
import { accountText, readAccount } from './accountText';

const isUid = (uid: string): boolean => /^\d{1,12}$/.test(uid);

/** Keeps the accounts, one file each. Whoever waits for `keep` can be sure that the account is on the disk. */
export class AccountStore {
  private readonly accounts = new Map<string, Account>();
  private channelKeys: Map<string, string> | undefined;

  constructor(
    private readonly folder: string,
    private readonly disk: Disk,
    /** Seconds. */
    private readonly now: () => number,
    /** New accounts go on from it. */
    private readonly played?: SaveParts,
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
      save: newSave(uid, token, watchedStory, this.played),
    };
    void this.keep(account);
    if (channelKey) this.channelKeys?.set(channelKey, uid);
    return account;
  }

  keep(account: Account): Promise<void> {
    const { uid } = account;
    this.accounts.set(uid, account);
    const written = this.disk.write(this.file(uid), () => accountText(account));
    // After a failure the disk's word counts.
    written.catch(() => {
      if (this.accounts.get(uid) === account) this.accounts.delete(uid);
    });
    return written;
  }

  /** The ledger: every gain that a player reported, with the save's version that brought it. */
  async log(uid: string, version: number, gains: readonly Operation[]): Promise<void> {
    if (gains.length === 0) return;
    const rows = gains.map(({ type, id, source, change }) =>
      [this.now(), version, type, id, source, change].join('\t'),
    );
    await this.disk.append(this.ledger(uid), `${rows.join('\n')}\n`);
  }

  async delete(uid: string): Promise<boolean> {
    const account = this.find(uid);
    if (!account) return false;
    await Promise.all([this.disk.remove(this.file(uid)), this.disk.remove(this.ledger(uid))]);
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

  private ledger(uid: string): string {
    return join(this.folder, `${uid}.ledger.tsv`);
  }
}
