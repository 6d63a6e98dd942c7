import { PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { is, number } from '../../loadTables';
import { type Entry, goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

/** Kinds of scratch cards (column `type`) and sizes of their rewards (column `group`). */
const CARD_KINDS = { 1: 'normal', 2: 'better' } as const;
const REWARD_SIZES = { 1: 'small', 2: 'middle', 3: 'big' } as const;
const BIG = '3';
/** Maximum number of rewards in a bundle, because the page cannot show more. */
const MAX_ITEMS = 4;

/** True for items, energy, diamonds and coins, which the game can animate out of their cell. */
const hasAnimation = (entry: Entry | undefined): boolean =>
  is(entry?.type, PropType.ITEM) ||
  (is(entry?.type, PropType.RESOURCE) && is(entry?.id, ResourceType.Power, ResourceType.Diamond, ResourceType.Coin));

export function checkScratchCards({ rows, row, report, has }: Inspection): void {
  const lots = rows('scratchs');
  for (const [card, kind] of Object.entries(CARD_KINDS))
    for (const [prize, size] of Object.entries(REWARD_SIZES))
      if (!lots.some(({ type, group }) => type === card && group === prize))
        report('scratchs', `no ${size} row of ${kind} cards`);
  for (const { id, group, propId, weight } of lots) {
    const where = `scratch row ${id}`;
    const goods = goodsOf(row('propss', propId));
    if (!has('propss', propId)) report(where, `no bundle ${propId}`);
    if (!(number(weight) > 0)) report(where, 'needs a weight above 0');
    if (group !== BIG && !hasAnimation(goods[0])) report(where, 'its first reward has no animation out of the cell');
    if (goods.length > MAX_ITEMS) report(where, `has more than ${MAX_ITEMS} rewards`);
  }
}
