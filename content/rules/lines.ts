import { groupBy } from '#framework/lists';
import { type Item, list, number } from '../loadTables';
import type { Inspection } from './Inspection';
import { linesFrom } from './making';

const LINE_TABLES = [
  'mergelines',
  'summerLines',
  'chefMergeLines',
  'midAtumMergeLines',
  'littleBoardMergeLines',
] as const;

export function checkLines(inspection: Inspection): void {
  const { items, rows, bad } = inspection;
  const lines = groupBy([...items.values()], ({ ownchain }) => ownchain);
  for (const [line, members] of lines) checkLine(line, members, inspection);
  for (const { id } of rows('mergelines')) if (!lines.has(id)) bad(`line ${id}`, 'has no items');
}

function checkLine(line: string, members: readonly Item[], { items, row, bad, text, item }: Inspection): void {
  const where = `line ${line}`;
  const about = LINE_TABLES.map((table) => row(table, line)).find(Boolean);
  if (!about) {
    bad(where, 'has items but no row');
    return;
  }
  // Items that can't be merged can share a page of the collection book.
  const isPage = about.Maxlv === '1' && members.every(({ lv, mergeTarget }) => lv === '1' && mergeTarget === '0');
  if (!isPage) {
    if (number(about.Maxlv) !== members.length) bad(where, `Maxlv ${about.Maxlv}, but ${members.length} items`);
    checkSteps(members, bad);
  }
  text(where, about.title, 8);
  // The collection book describes the line, and says something else when it is complete.
  if (about.collectionShow === '1') for (const more of ['d', 'end']) text(where, `${about.title}_${more}`, 20);
  for (const id of list(about.source))
    if (item(where, id) && !linesFrom(items, items.get(id)).includes(line))
      bad(where, `source ${id} makes nothing of it`);
}

/** Each item must merge into the item of the next level. */
function checkSteps(members: readonly Item[], bad: Inspection['bad']): void {
  const rising = [...members].sort((a, b) => number(a.lv) - number(b.lv));
  rising.forEach(({ id, lv, mergeTarget }, i) => {
    if (number(lv) !== i + 1) bad(`item ${id}`, `level ${lv} where ${i + 1} is due`);
    if (mergeTarget !== (rising[i + 1]?.id ?? '0'))
      bad(`item ${id}`, `merges into ${mergeTarget}, not into the next of its line`);
  });
}
