import { type PackName, packs } from '#config/packNumber';
import { groupBy } from '#framework/lists';
import type { Tables } from '../loadTables';

/** Rows of "packs" that tune two things at once: whoever writes one for the first thing is told of the other. */
export function sharedNumbers(tables: Tables): readonly string[] {
  const names = groupBy(Object.keys(packs) as PackName[], (name) => packs[name][0]);
  return [...names].flatMap(([id, both]) => {
    const found = tables.packs.find((row) => row.id === id);
    if (!found || both.length < 2) return [];
    const usual = both.map((name) => `${name} (${packs[name][1]} without it)`);
    return `packs ${id}: ${found.unlockprice} is the number of ${usual.join(' and of ')}`;
  });
}
