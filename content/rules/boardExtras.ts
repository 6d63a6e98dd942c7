import { ResourceType } from '#framework/constants/ResourceDefine';
import { is, list, number } from '../loadTables';
import type { Inspection } from './Inspection';

/**
 * Checks small tables that refer to items. Also checks that open warehouse slots come before locked ones, except slots
 * for VIPs.
 */
export function checkBoardExtras({ rows, report, item }: Inspection): void {
  for (const { id, chestId, chestItem } of rows('selectedChests'))
    for (const each of [chestId, chestItem]) item(`chest row ${id}`, each);
  for (const { id, dealItem, targetItems } of rows('toolItemRules'))
    for (const each of [dealItem, ...list(targetItems)]) item(`tool rule ${id}`, each);
  for (const { id, emptyItem, fullItem } of rows('progressItems'))
    for (const each of [emptyItem, fullItem]) item(`progress row ${id}`, each);
  for (const { id, targetItems } of rows('extraBornRules')) {
    const [what, least, most] = targetItems.split('_');
    item(`drop rule ${id}`, what);
    if (!(number(least) > 0 && number(most) >= number(least)))
      report(`drop rule ${id}`, 'targetItems must have the form item_minimum_maximum');
  }
  for (const { id, itemId } of rows('cardBoxs')) item(`card box ${id}`, itemId);
  for (const { id, ticket } of rows('bingocoins')) item(`bingo row ${id}`, ticket);

  // Leaves out the slots for VIPs. Their `unlockType` is `ResourceType.Coin`.
  const slots = rows('warehouses').filter(({ unlockType }) => !is(unlockType, ResourceType.Coin));
  const firstLocked = slots.findIndex(({ beginLock }) => beginLock !== '1');
  for (const { id, beginLock } of firstLocked < 0 ? [] : slots.slice(firstLocked))
    if (beginLock === '1') report(`slot ${id}`, 'open slots must come before locked ones');
}
