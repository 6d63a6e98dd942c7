/*
 * Keeps two maps in step: the uids under each key, and the keys under which each uid was last
 * filed. The second lets `put` and `remove` clear old entries without the earlier account.
 */
import type { Account } from './Account';

/**
 * Finds accounts by a key, such as a receipt, without a search through all accounts. `AccountStore` keeps it up to
 * date.
 */
export class AccountIndex {
  private readonly groups = new Map<string, Set<string>>();
  private readonly keys = new Map<string, readonly string[]>();

  constructor(
    private readonly keysOf: (account: Account) => readonly string[],
    private readonly find: (uid: string) => Account | undefined,
  ) {}

  of(key: string): readonly Account[] {
    // Uids that `find` no longer resolves are dropped, so the result can be shorter than `count`.
    return [...(this.groups.get(key) ?? [])].flatMap((uid) => this.find(uid) ?? []);
  }

  count(key: string): number {
    return this.groups.get(key)?.size ?? 0;
  }

  put(account: Account): void {
    const { uid } = account;
    const before = this.keys.get(uid) ?? [];
    const keys = this.keysOf(account);
    // Groups hold uids, not accounts, so a changed account with the same keys needs no update.
    if (keys.length === before.length && keys.every((key, i) => key === before[i])) return;
    this.remove(uid);
    this.keys.set(uid, keys);
    for (const key of keys) {
      const group = this.groups.get(key) ?? new Set();
      this.groups.set(key, group.add(uid));
    }
  }

  remove(uid: string): void {
    for (const key of this.keys.get(uid) ?? []) {
      const group = this.groups.get(key);
      group?.delete(uid);
      // Drops empty groups, so that abandoned keys do not pile up.
      if (group?.size === 0) this.groups.delete(key);
    }
    this.keys.delete(uid);
  }
}
