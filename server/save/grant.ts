import { make } from '#schema/codec';
import { type ChangeItem, type RewardChange, RewardChangeSchema, type RewardItem } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { withGrant } from './applyUpload';
import { SaveChange } from './SaveChange';

export interface Granted {
  readonly account: Account;
  /** What the game is told of it. */
  readonly change: RewardChange;
}

/** Puts a change into the save; `news` is what the game hears where that is not all of it. */
export function grant(
  account: Account,
  change: SaveChange,
  claim?: string,
  news: readonly ChangeItem[] = change.items,
): Granted {
  const granted = withGrant(account, change.changed(), claim);
  const { version } = granted.save;
  return { account: granted, change: make(RewardChangeSchema, { version, changes: [...news] }) };
}

/** Gives rewards for a claim, which the caller has found to be open. */
export function pay(account: Account, rewards: readonly RewardItem[], claim: string): Granted {
  const change = new SaveChange(account.save.parts);
  for (const reward of rewards) change.take(reward);
  return grant(account, change, claim);
}
