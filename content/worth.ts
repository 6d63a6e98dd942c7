// Computes the worth of items, resources and bundles in energy, so that all prices and rewards can be compared.
import { ItemType, PropItemType } from '#board/items/ItemDefine';
import { PropType } from '#framework/constants/GameEnum';
import { type Item, is, list, number, type Row, readJson, type Tables } from './loadTables';
import { type Entry, goodsOf } from './rules/bundles';

/** Resources of live events, by resource type. `worth` is the worth of one unit in energy. */
export const eventGoods: Readonly<Record<string, { readonly event: number; readonly worth: number }>> =
  readJson('eventGoods.json');
/**
 * Worth in energy of one unit of a resource, by its number: 0 is a star, 1 energy, 2 a diamond, 3 a coin.
 * A diamond buys five energy, on average over the first two refills of a day.
 */
const RESOURCE_WORTH: Readonly<Record<string, number>> = {
  ...Object.fromEntries(Object.entries(eventGoods).map(([id, { worth }]) => [id, worth])),
  0: 2.75,
  1: 1,
  2: 5,
  3: 0.5,
};
/** Worth in energy of a booster that shortens the refill of a producer by `seconds`. */
const BOOSTER = { seconds: 1800, worth: 10 };
/** Worth in energy of a wand of level 1. The worth doubles with each level. */
const WAND_WORTH = 8;
/** Worth in energy of a card box. */
const CARD_BOX_WORTH = 25;
/** Energy for one yuan, if the store sells no diamonds. */
const DEFAULT_ENERGY_PER_YUAN = 50;

/** Functions that compute the worth of items and goods in energy, and prices in yuan. */
export interface Appraisal {
  resource(type: string | number | undefined, amount: number): number;
  item(id: string | undefined): number;
  bundle(id: string | undefined): number;
  /** Returns the worth in energy of one reward of a bundle. A random amount counts with its minimum. */
  entry(entry: Entry): number;
  /** Returns the worth in energy of what a row of the table `shops` sells. */
  goods(row: Row<'shops'>): number;
  /** Returns the price in whole yuan for goods of this worth, without a discount. */
  listPrice(worth: number): number;
}

export function appraise(tables: Tables): Appraisal {
  const byId = <Each extends { readonly id: string }>(rows: readonly Each[]) =>
    new Map(rows.map((row) => [row.id, row]));
  const [items, bundles, random] = [byId(tables.mergeItems), byId(tables.propss), byId(tables.randomitems)];
  const sum = (numbers: readonly number[]) => numbers.reduce((all, each) => all + each, 0);

  const resource: Appraisal['resource'] = (type, amount) => (RESOURCE_WORTH[type ?? ''] ?? 0) * amount;

  /** Returns the total worth of all items that a parcel or box gives, on average. */
  const worthOfDrops = (row: Item) => {
    const entries = list(row.createData).map((entry) => entry.split('_'));
    const weights = sum(entries.map(([, weight]) => number(weight)));
    const mean = sum(entries.map(([id, weight]) => item(id) * number(weight))) / weights;
    return mean * number(row.outPut) * number(row.storeNum);
  };
  const worthOfChest = (id: string) => {
    const things = tables.selectedChests.filter(({ chestId }) => chestId === id);
    return sum(things.map(({ chestItem }) => item(chestItem))) / things.length;
  };
  /** Returns the worth of an item. NaN for permanent producers. */
  function item(id: string | undefined): number {
    const row = items.get(id ?? '');
    if (!row) return 0;
    const tier = 2 ** (number(row.lv) - 1);
    const use = number(row.useResnum);
    switch (Number(row.isCreator)) {
      case ItemType.Merge:
        return tier;
      case ItemType.TapProduce:
      case ItemType.AutoProduce:
        return Number.NaN;
      case ItemType.DisappearProduce:
      case ItemType.BoxProduce:
        return worthOfDrops(row);
      case ItemType.Resource:
        return resource(row.useRestype, use);
      case ItemType.Prop:
        if (is(row.useRestype, PropItemType.Booster)) return (use / BOOSTER.seconds) * BOOSTER.worth;
        return WAND_WORTH * tier;
      case ItemType.CustomBox:
        return worthOfChest(row.id);
      case ItemType.MainCardBox:
      case ItemType.MatchCardBox:
        return CARD_BOX_WORTH;
      case ItemType.Consume:
        return BOOSTER.worth;
      default:
        return 0;
    }
  }

  const entry: Appraisal['entry'] = ({ type, id, count }) => {
    const amount = number(count);
    switch (Number(type)) {
      case PropType.RESOURCE:
        return resource(id, amount);
      case PropType.ITEM:
        return item(id) * amount;
      case PropType.RANDOM_MATCH_CARD:
        return CARD_BOX_WORTH * amount;
      case PropType.RANDOM_PROP:
        return resource(random.get(id)?.item, number(list(random.get(id)?.randrange)[0]));
      default:
        return 0;
    }
  };
  const bundle = (id: string | undefined) => sum(goodsOf(bundles.get(id ?? '')).map(entry));
  const goods = ({ items: what, itemsnum }: Row<'shops'>) =>
    what.length < 4 ? resource(what, number(itemsnum)) : item(what);

  /** The offer of diamonds with the lowest price. `listPrice` is based on it. */
  const [bag] = tables.shops.filter(({ type }) => type === '6').sort((a, b) => number(a.price) - number(b.price));
  const energyPerYuan = bag ? goods(bag) / number(bag.price) : DEFAULT_ENERGY_PER_YUAN;
  const listPrice = (worth: number) => Math.floor(worth / energyPerYuan + 1e-9);

  return { resource, item, bundle, entry, goods, listPrice };
}
