import type { Account } from '../accounts/Account';
import { hasArrived } from '../accounts/hasArrived';
import { isPaid, withGrant } from '../save/applyUpload';
import { SaveChange } from '../save/SaveChange';

/** What support gives a player: amounts by resource, counts by item. */
export interface Goods {
  readonly id: string;
  readonly resources: Readonly<Record<string, number>>;
  readonly items: Readonly<Record<string, number>>;
}

/** More would wait for a save that knows them than the server keeps apart. */
const AT_ONCE = 10;

const claimOf = ({ id }: Goods): string => `goods:${id}`;

export function changeWith(account: Account, { resources, items }: Goods): SaveChange {
  const change = new SaveChange(account.save.parts);
  for (const [type, amount] of Object.entries(resources)) change.addResource(Number(type), amount);
  for (const [itemId, count] of Object.entries(items)) change.addItem(itemId, count);
  return change;
}

/**
 * Goods enter the save that has just come, and travel with the answer: no other save is on its way then. Those whose
 * answer got lost enter the next one.
 */
export function withGoods(known: Account): Account {
  if (known.goods.length === 0) return known;
  const arrived = known.goods.filter((each) => hasArrived(known, claimOf(each))).map(claimOf);
  const goods = known.goods.filter((each) => !arrived.includes(claimOf(each)));
  const account = { ...known, goods, claimed: known.claimed.filter((claim) => !arrived.includes(claim)) };
  return goods
    .filter((each) => !isPaid(account, claimOf(each)))
    .slice(0, AT_ONCE)
    .reduce<Account>((given, each) => withGrant(given, changeWith(given, each).changed(), claimOf(each)), account);
}
