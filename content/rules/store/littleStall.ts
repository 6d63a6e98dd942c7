import { list, number } from '../../loadTables';
import type { Inspection } from '../Inspection';

const YUAN = '5';
/** `payTag` of the row for players whose offers do not depend on their earlier payments. */
const NO_GROUP = 'nodifference';
const MIN_GOODS = 6;
/** This many gifts at the start of the list must not cost money. */
const WITHOUT_MONEY = 3;

/** Checks the list of gifts in the little shop, and the rewards for its points. */
export function checkLittleStall({ rows, row, report, has }: Inspection): void {
  const layers = rows('unlimitedGiftPayLayers');
  const hasGroups = Boolean(row('packArrays', '9990047')?.unlockprice);
  for (const tag of [NO_GROUP, ...(hasGroups ? rows('payTags').map(({ id }) => id) : [])])
    if (layers.filter(({ payTag }) => payTag === tag).length !== 1)
      report('unlimitedGiftPayLayers', `needs one row for "${tag}"`);
  for (const { id, giftIds } of layers) {
    const where = `unlimitedGiftPayLayers ${id}`;
    const chain = list(giftIds).map((gift) => row('unlimitedGifts', gift));
    if (chain.includes(undefined)) report(where, 'lists goods that do not exist');
    if (chain.length < MIN_GOODS || chain.filter((good) => good?.bonusLoop === '1').length !== 1)
      report(where, 'needs at least six goods, and exactly one after which the list starts again');
    if (chain.slice(0, WITHOUT_MONEY).some((good) => good?.moneyType === YUAN && number(good.price)))
      report(where, 'the first three goods must not cost money');
    if (giftIds !== layers[0]?.giftIds) report(where, 'all groups of players must see the same goods');
  }

  const steps = rows('unlimitedGiftPoints');
  if (steps.filter(({ pointLoop }) => pointLoop === '1').length !== 1 || steps.at(-1)?.pointLoop !== '1')
    report('unlimitedGiftPoints', 'only the last step must repeat');
  for (const { id, propsId } of steps)
    if (!has('propss', propsId)) report(`unlimitedGiftPoints ${id}`, `no bundle ${propsId}`);
}
