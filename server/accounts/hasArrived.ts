import type { Account } from './Account';

/** Cached sets of claims. The lists are immutable, so they can be keys. */
const sets = new WeakMap<readonly string[], ReadonlySet<string>>();

/** True if the grant of the reward cannot be undone any more. Fast enough to be called for many rewards. */
export function hasArrived({ claimed }: Pick<Account, 'claimed'>, claim: string): boolean {
  let set = sets.get(claimed);
  if (!set) {
    set = new Set(claimed);
    sets.set(claimed, set);
  }
  return set.has(claim);
}
