import { make } from '#schema/codec';
import { type ChangeItem, type RewardChange, RewardChangeSchema, type RewardItem } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { withGrant } from './applyUpload';
import { SaveChange } from './SaveChange';

export interface Granted {
  readonly account: Account;
  /** The changed amounts, for the response to the game. */
  readonly change: RewardChange;
}

/** Stores a change of the save as a grant. The response to the game lists `announcedChanges`. */
export function grant(
  account: Account,
  change: SaveChange,
  claim?: string,
  announcedChanges: readonly ChangeItem[] = change.items,
): Granted {
  const granted = withGrant(account, change.changedParts(), claim);
  const { version } = granted.save;
  return { account: granted, change: make(RewardChangeSchema, { version, changes: [...announcedChanges] }) };
}

/** Grants rewards. Does not check if they were granted before, see `isGranted`. */
export function grantRewards(account: Account, rewards: readonly RewardItem[], claim: string): Granted {
  const change = new SaveChange(account.save.parts);
  for (const reward of rewards) change.addReward(reward);
  return grant(account, change, claim);
}
