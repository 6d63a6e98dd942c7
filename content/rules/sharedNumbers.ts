import { type PackName, packs } from '#config/packNumber';
import { groupBy } from '#framework/utils/lists';
import type { Tables } from '../loadTables';

/**
 * Returns a message for each row of "packs" that is used for several settings. A change of such a row affects all of
 * them.
 */
export function sharedNumbers(tables: Tables): readonly string[] {
  const names = groupBy(Object.keys(packs) as PackName[], (name) => packs[name][0]);
  return [...names].flatMap(([id, both]) => {
    const found = tables.packs.find((row) => row.id === id);
    if (!found || both.length < 2) return [];
    const usual = both.map((name) => `${name} (default ${packs[name][1]})`);
    return `packs ${id}: ${found.unlockprice} is used as ${usual.join(' and as ')}`;
  });
}
