/*
 * Checks the number lists, levels and packs of the golden pig. The lists are in the column
 * `unlockprice` of "packArrays", where `numbers` reads them by row id.
 */
import { list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Ids of the rows in "packArrays" that list the draws in which the player finds the hammer. */
const HAMMER_ROWS = ['9990035', '9990036'];
const BEANS_ROW = '9990034';
/** `actType` of the packs for this event. */
const PACK_TYPE = '23';

export function checkGoldenPig({ rows, row, report }: Inspection): void {
  const numbers = (id: string) => list(row('packArrays', id)?.unlockprice);
  for (const id of HAMMER_ROWS)
    if (!numbers(id).length || !numbers(id).every((luck) => /^[1-9](_[1-9])*$/.test(luck)))
      report(`packArrays ${id}`, 'must list the draws that find the hammer, 1 to 9, such as "3_5_2,4_2"');
  const bands = numbers(BEANS_ROW).map(Number);
  const isBand = (from: number, i: number) =>
    from < number(numbers(BEANS_ROW)[i + 1]) && number(numbers(BEANS_ROW)[i + 2]) > 0;
  // The list is flat, so each range starts at an index that is divisible by 3. In
  // "0,10,5,10,20,8", the ranges are 0 to 10 with 5 beans and 10 to 20 with 8. The start must be
  // below the end, and the beans above 0.
  if (bands.length % 3 || bands.some((from, i) => i % 3 === 0 && !isBand(from, i)))
    report(
      `packArrays ${BEANS_ROW}`,
      'needs three numbers for each range: its start, its end, and the beans for a star',
    );
  if (rows('goldenPigPasss').some(({ pointLoop }) => pointLoop === '1'))
    report('goldenPigPasss', 'no level can repeat (pointLoop)');
  // Tabs and packs are linked by `pagetitle`, which must be the id of the tab.
  for (const { id } of rows('payTags'))
    if (!rows('gifts').some(({ actType, pagetitle }) => actType === PACK_TYPE && pagetitle === id))
      report(`payTags ${id}`, 'has no pack for the golden pig');
}
