import type { PayTag } from '../accounts/Account';
import type { GameTables } from '../GameTables';

/**
 * Returns the player's pay tag after a payment, with the new sum of all payments. `conditionValue` is the smallest sum
 * for a tag, in yuan.
 */
export function payTagAfter({ rechargeAmount }: PayTag, fen: number, tables: GameTables): PayTag {
  const paid = rechargeAmount + fen;
  const reached = tables
    .rows('payTags')
    .map(({ id, conditionValue: [least = Number.POSITIVE_INFINITY] }) => ({ tag: Number(id), least }))
    .filter(({ least }) => paid >= least * 100)
    .sort((a, b) => b.least - a.least);
  return { tag: reached[0]?.tag ?? 0, rechargeAmount: paid };
}
