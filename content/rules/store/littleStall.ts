import { list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

const YUAN = '5';
/** `payTag` for players who belong to no group. */
const EVERYBODY = 'nodifference';
const GOODS = 6;
/** Number of gifts at the beginning that must not cost money. */
const FIRST = 3;

/** Checks the list of gifts in the little shop, and the rewards for its points. */
export function checkLittleStall({ rows, row, bad, has }: Inspection): void {
  const layers = rows('unlimitedGiftPayLayers');
  const hasGroups = Boolean(row('packArrays', '9990047')?.unlockprice);
  for (const tag of [EVERYBODY, ...(hasGroups ? rows('payTags').map(({ id }) => id) : [])])
    if (layers.filter(({ payTag }) => payTag === tag).length !== 1)
      bad('unlimitedGiftPayLayers', `needs one row for "${tag}"`);
  for (const { id, giftIds } of layers) {
    const where = `unlimitedGiftPayLayers ${id}`;
    const chain = list(giftIds).map((gift) => row('unlimitedGifts', gift));
    if (chain.includes(undefined)) bad(where, 'names goods that do not exist');
    if (chain.length < GOODS || chain.filter((good) => good?.bonusLoop === '1').length !== 1)
      bad(where, 'needs six goods, and one at which it starts again');
    if (chain.slice(0, FIRST).some((good) => good?.moneyType === YUAN && number(good.price)))
      bad(where, 'the first three goods cost no money');
    if (giftIds !== layers[0]?.giftIds) bad(where, 'everybody sees the same goods at the same prices');
  }

  const steps = rows('unlimitedGiftPoints');
  if (steps.filter(({ pointLoop }) => pointLoop === '1').length !== 1 || steps.at(-1)?.pointLoop !== '1')
    bad('unlimitedGiftPoints', 'the last step, and only this one, repeats');
  for (const { id, propsId } of steps)
    if (!has('propss', propsId)) bad(`unlimitedGiftPoints ${id}`, `no bundle ${propsId}`);
}
