import { list } from '../../loadTables';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

const SIGNS = 12;
/** `groupId` for signs that form no group. */
const COMMON = '0';

export function checkZodiac({ rows, row, bad, has, text }: Inspection): void {
  const signs = rows('zodiacs').map(({ id }) => id);
  if (signs.length !== SIGNS) bad('zodiacs', `${signs.length} signs, ${SIGNS} places`);
  const groups = rows('zodiacGroups');
  if (list(groups[0]?.groupId).length !== SIGNS) bad('zodiacGroups', 'the whole zodiac comes first');
  const [common, ...more] = groups.filter(({ groupId }) => groupId === COMMON);
  if (!common || more.length || goodsOf(row('propss', common.reward)).length !== 1)
    bad('zodiacGroups', 'one row "0" pays a single gift for signs that do not belong together');
  for (const { id, groupId, name, reward } of groups) {
    const where = `zodiac group ${id}`;
    const members = list(groupId);
    text(where, name, 10);
    if (!has('propss', reward)) bad(where, `no bundle ${reward}`);
    if (groupId !== COMMON && !(members.length > 1 && members.every((sign) => signs.includes(sign))))
      bad(where, 'names two signs or more');
  }
}
