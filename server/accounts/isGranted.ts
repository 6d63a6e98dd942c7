import type { Account } from './Account';

/** A cached set for each list of claims. The lists never change, so the sets stay correct. */
const sets = new WeakMap<readonly string[], ReadonlySet<string>>();

/** True if the server has granted the reward. */
export function isGranted({ claimed }: Pick<Account, 'claimed'>, claim: string): boolean {
  let set = sets.get(claimed);
  if (!set) {
    set = new Set(claimed);
    sets.set(claimed, set);
  }
  return set.has(claim);
}
