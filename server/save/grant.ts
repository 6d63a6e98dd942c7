import { make } from '#schema/codec';
import { type ChangeItem, type RewardChange, RewardChangeSchema, type RewardItem } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { SaveChange } from './SaveChange';
import type { SaveParts } from './saveParts';

/**
 * Returns the account with a changed save. The response must contain the save, or the game must load it before its next
 * upload. `claim` is the key of a reward that can be claimed only once.
 */
export function withGrant(account: Account, changed: SaveParts, claim?: string): Account {
  const { save, claimed } = account;
  const parts = new Map([...save.parts, ...changed]);
  return {
    ...account,
    claimed: claim ? [...claimed, claim] : claimed,
    save: { ...save, version: save.version + 1, sign: '', parts },
  };
}

export interface Granted {
  readonly account: Account;
  /** The changed amounts, for the response to the game. */
  readonly change: RewardChange;
}

/** Stores a change of the save. The response to the game lists `announcedChanges` instead of the save. */
export function grant(
  account: Account,
  change: SaveChange,
  claim?: string,
  announcedChanges: readonly ChangeItem[] = change.items,
): Granted {
  const granted = withGrant(account, change.changedParts(), claim);
  const { version } = granted.save;
  // The game computes no digest for such a change. Its next upload names the save that came with this request.
  const save = { ...granted.save, sign: account.save.sign };
  return {
    account: { ...granted, save },
    change: make(RewardChangeSchema, { version, changes: [...announcedChanges] }),
  };
}

/** Grants rewards. Does not check if they were granted before, see `isGranted`. */
export function grantRewards(account: Account, rewards: readonly RewardItem[], claim: string): Granted {
  const change = new SaveChange(account.save.parts);
  for (const reward of rewards) change.addReward(reward);
  return grant(account, change, claim);
}
