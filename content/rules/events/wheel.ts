import { PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { is, type Row } from '../../loadTables';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

type Field = Row<'goddessDays'>;

/** Number of fields in each ring of the wheel, starting with the outer one. */
const RING_FIELDS = { 1: 20, 2: 12, 3: 4 } as const;
const INNERMOST = '3';
const [INWARD, CONCH, CORAL] = ['1', '2', '3'];
/** Id of the field that the tutorial uses to reach the next ring. */
const FIRST_WAY_INWARD = '2310035';
const ONCE = '-1';

export function checkWheel({ rows, row, report, has }: Inspection): void {
  const fields = rows('goddessDays');
  const shows = (ring: string, what: (field: Field) => boolean) =>
    fields.some((field) => field.jackpotType === ring && field.mustShow === '1' && what(field));
  for (const [ring, places] of Object.entries(RING_FIELDS)) {
    const where = `ring ${ring} of the wheel`;
    const own = fields.filter(({ jackpotType }) => jackpotType === ring);
    const isFilled = ring === INNERMOST ? own.length === places : own.length >= places;
    if (!isFilled) report(where, `has ${own.length} rows for ${places} fields`);
    if (own.filter(({ mustShow }) => mustShow === '1').length > places)
      report(where, 'has more rows with mustShow than fields');
    if (ring === INNERMOST) {
      if (own.some(({ CD }) => CD !== ONCE)) report(where, 'each field can be won only once (CD -1)');
      continue;
    }
    if (!shows(ring, ({ special }) => special === INWARD))
      report(where, 'needs a field to the next ring with mustShow');
    if (!shows(ring, ({ CD }) => CD === '0')) report(where, 'needs a field without a pause (CD 0) with mustShow');
  }
  for (const { id, reward, special } of fields)
    if (special === '0' && !has('propss', reward)) report(`field ${id} of the wheel`, `no bundle ${reward}`);

  const isEnergy = ({ reward }: Field) => {
    const [first] = goodsOf(row('propss', reward));
    return is(first?.type, PropType.RESOURCE) && is(first?.id, ResourceType.Power);
  };
  if (!shows('1', isEnergy)) report('the wheel', 'the tutorial needs energy in the outer ring, with mustShow');
  if (!shows('1', ({ id }) => id === FIRST_WAY_INWARD))
    report('the wheel', `the tutorial needs field ${FIRST_WAY_INWARD}, with mustShow`);
  if (!shows('2', ({ special }) => special === CONCH))
    report('the wheel', 'the tutorial needs a conch in ring 2, with mustShow');
  for (const treasure of [CONCH, CORAL]) {
    const [prize, ...more] = rows('goddessDayBigRewardss').filter(({ special }) => special === treasure);
    if (!prize || more.length || !has('propss', prize.reward))
      report(`treasure ${treasure}`, 'needs exactly one large reward');
    else if (prize.traget !== '3')
      report(`treasure ${treasure}`, 'traget must be 3, because the page has three places');
  }
}
