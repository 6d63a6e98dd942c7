import { groupBy } from '#framework/utils/lists';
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
  const { items, rows, report } = inspection;
  const lines = groupBy([...items.values()], ({ ownchain }) => ownchain);
  for (const [line, members] of lines) checkLine(line, members, inspection);
  for (const { id } of rows('mergelines')) if (!lines.has(id)) report(`line ${id}`, 'has no items');
}

function checkLine(line: string, members: readonly Item[], { items, row, report, checkText, item }: Inspection): void {
  const where = `line ${line}`;
  const about = LINE_TABLES.map((table) => row(table, line)).find(Boolean);
  if (!about) {
    report(where, 'has items but no row');
    return;
  }
  // True for lines with items that cannot be merged, such as dishes. They have no levels to check.
  const isPage = about.Maxlv === '1' && members.every(({ lv, mergeTarget }) => lv === '1' && mergeTarget === '0');
  if (!isPage) {
    if (number(about.Maxlv) !== members.length) report(where, `Maxlv ${about.Maxlv}, but ${members.length} items`);
    checkSteps(members, report);
  }
  checkText(where, about.title, 8);
  // The collection book has a text about the line, and another one for a complete line.
  if (about.collectionShow === '1') for (const more of ['d', 'end']) checkText(where, `${about.title}_${more}`, 20);
  for (const id of list(about.source))
    if (item(where, id) && !linesFrom(items, items.get(id)).includes(line))
      report(where, `source ${id} does not drop its items`);
}

/** Checks that each item merges into the next one of its line, and the last item into none. */
function checkSteps(members: readonly Item[], report: Inspection['report']): void {
  const rising = [...members].sort((a, b) => number(a.lv) - number(b.lv));
  rising.forEach(({ id, lv, mergeTarget }, i) => {
    if (number(lv) !== i + 1) report(`item ${id}`, `has level ${lv} instead of ${i + 1}`);
    if (mergeTarget !== (rising[i + 1]?.id ?? '0'))
      report(`item ${id}`, `merges into ${mergeTarget}, not into the next item of its line`);
  });
}
