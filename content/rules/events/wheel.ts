import { PropType } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { is, type Row } from '../../loadTables';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

type Field = Row<'goddessDays'>;

/** Number of fields in each ring of the wheel, starting with the outer one. */
const RINGS = { 1: 20, 2: 12, 3: 4 } as const;
const INNERMOST = '3';
const [INWARD, CONCH, CORAL] = ['1', '2', '3'];
/** Id of the field that the tutorial uses to reach the next ring. */
const FIRST_WAY_INWARD = '2310035';
const ONCE = '-1';

export function checkWheel({ rows, row, bad, has }: Inspection): void {
  const fields = rows('goddessDays');
  const shows = (ring: string, what: (field: Field) => boolean) =>
    fields.some((field) => field.jackpotType === ring && field.mustShow === '1' && what(field));
  for (const [ring, places] of Object.entries(RINGS)) {
    const where = `ring ${ring} of the wheel`;
    const own = fields.filter(({ jackpotType }) => jackpotType === ring);
    const isFilled = ring === INNERMOST ? own.length === places : own.length >= places;
    if (!isFilled) bad(where, `${own.length} rows, ${places} fields`);
    if (own.filter(({ mustShow }) => mustShow === '1').length > places) bad(where, 'more must show than it has fields');
    if (ring === INNERMOST) {
      if (own.some(({ CD }) => CD !== ONCE)) bad(where, 'each field is won once: CD -1');
      continue;
    }
    if (!shows(ring, ({ special }) => special === INWARD)) bad(where, 'a way inward must show');
    if (!shows(ring, ({ CD }) => CD === '0')) bad(where, 'something that never rests must show');
  }
  for (const { id, reward, special } of fields)
    if (special === '0' && !has('propss', reward)) bad(`field ${id} of the wheel`, `no bundle ${reward}`);

  const isEnergy = ({ reward }: Field) => {
    const [first] = goodsOf(row('propss', reward));
    return is(first?.type, PropType.RESOURCE) && is(first?.id, ResourceType.Power);
  };
  if (!shows('1', isEnergy)) bad('the wheel', 'its guide wins energy outside first');
  if (!shows('1', ({ id }) => id === FIRST_WAY_INWARD)) bad('the wheel', `its guide needs ${FIRST_WAY_INWARD}`);
  if (!shows('2', ({ special }) => special === CONCH)) bad('the wheel', 'its guide ends with a conch');
  for (const treasure of [CONCH, CORAL]) {
    const [prize, ...more] = rows('goddessDayBigRewardss').filter(({ special }) => special === treasure);
    if (!prize || more.length || !has('propss', prize.reward)) bad(`treasure ${treasure}`, 'one large prize is due');
    else if (prize.traget !== '3') bad(`treasure ${treasure}`, 'the page has three places for it');
  }
}
