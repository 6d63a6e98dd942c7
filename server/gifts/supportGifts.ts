import type { Account } from '../accounts/Account';
import { hasArrived } from '../accounts/hasArrived';
import { isGranted, withGrant } from '../save/applyUpload';
import { SaveChange } from '../save/SaveChange';

/** Resources and items that the support team gives to a player: amounts by resource type, counts by item id. */
export interface SupportGift {
  readonly id: string;
  readonly resources: Readonly<Record<string, number>>;
  readonly items: Readonly<Record<string, number>>;
}

/**
 * Maximum number of `SupportGift` that are added with one upload, because the server stores only a limited number of
 * unconfirmed grants.
 */
const MAX_GOODS_AT_ONCE = 10;

const claimOf = ({ id }: SupportGift): string => `goods:${id}`;

export function createChange(account: Account, { resources, items }: SupportGift): SaveChange {
  const change = new SaveChange(account.save.parts);
  for (const [type, amount] of Object.entries(resources)) change.addResource(Number(type), amount);
  for (const [itemId, count] of Object.entries(items)) change.addItem(itemId, count);
  return change;
}

/**
 * Adds goods from the support team to the save that was just uploaded.
 * If the response is lost, the goods are added again to the next upload.
 */
export function withSupportGifts(known: Account): Account {
  if (known.goods.length === 0) return known;
  const arrived = known.goods.filter((each) => hasArrived(known, claimOf(each))).map(claimOf);
  const goods = known.goods.filter((each) => !arrived.includes(claimOf(each)));
  const account = { ...known, goods, claimed: known.claimed.filter((claim) => !arrived.includes(claim)) };
  return goods
    .filter((each) => !isGranted(account, claimOf(each)))
    .slice(0, MAX_GOODS_AT_ONCE)
    .reduce<Account>(
      (given, each) => withGrant(given, createChange(given, each).changedParts(), claimOf(each)),
      account,
    );
}
