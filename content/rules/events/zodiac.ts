import { list } from '../../loadTables';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

const SIGN_COUNT = 12;
/** `groupId` for signs that form no group. */
const NO_GROUP = '0';

export function checkZodiac({ rows, row, report, has, checkText }: Inspection): void {
  const signs = rows('zodiacs').map(({ id }) => id);
  if (signs.length !== SIGN_COUNT) report('zodiacs', `has ${signs.length} signs for ${SIGN_COUNT} places`);
  const groups = rows('zodiacGroups');
  if (list(groups[0]?.groupId).length !== SIGN_COUNT) report('zodiacGroups', 'the first group must have all signs');
  const [common, ...more] = groups.filter(({ groupId }) => groupId === NO_GROUP);
  if (!common || more.length || goodsOf(row('propss', common.reward)).length !== 1)
    report('zodiacGroups', 'needs one row "0" with a single reward, for signs that form no group');
  for (const { id, groupId, name, reward } of groups) {
    const where = `zodiac group ${id}`;
    const members = list(groupId);
    checkText(where, name, 10);
    if (!has('propss', reward)) report(where, `no bundle ${reward}`);
    if (groupId !== NO_GROUP && !(members.length > 1 && members.every((sign) => signs.includes(sign))))
      report(where, 'needs at least two signs');
  }
}
