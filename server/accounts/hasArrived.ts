import type { Account } from './Account';

/** Lists of claims are never changed in place. */
const sets = new WeakMap<readonly string[], ReadonlySet<string>>();

/** What can be had only once was had, and the player's save knows it. Asked for each of many prizes it looks at no list. */
export function hasArrived({ claimed }: Pick<Account, 'claimed'>, claim: string): boolean {
  let set = sets.get(claimed);
  if (!set) {
    set = new Set(claimed);
    sets.set(claimed, set);
  }
  return set.has(claim);
}
