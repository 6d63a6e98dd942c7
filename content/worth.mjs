// What things are worth, in energy: one rule for everything that is given or sold, so that all prices can be compared.
//   node worth.mjs [id of a bundle or item …]     tells their worth and what they cost at the plain price; all offers without ids
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

/**
 * Energy for one of a resource. A diamond buys five, taken over the first four refills of a day; a star costs that much
 * play, goods of a live event what earns them: each event adds its own to eventGoods.json.
 */
const RESOURCES = { 0: 2.75, 1: 1, 2: 5, 3: 0.5 };
export const eventGoods = JSON.parse(readFileSync(new URL('eventGoods.json', import.meta.url), 'utf8'));
for (const [id, { worth }] of Object.entries(eventGoods)) RESOURCES[id] = worth;
/** Half an hour that a basket need not be waited for. */
const HALF_HOUR = 10;
/** The smallest wand; two make the next one. */
const WAND = 8;
/** A box of cards: an order that gives one pays that much less. */
const CARD_BOX = 25;

const split = (cell) => (cell ? String(cell).split(',') : []);

export function appraise(tables) {
  const byId = (rows = []) => new Map(rows.map((row) => [row.id, row]));
  const [items, bundles, random] = [byId(tables.mergeItems), byId(tables.propss), byId(tables.randomitems)];
  const number = (row, column) => Number(row?.[column]) || 0;

  const resource = (type, amount) => (RESOURCES[type] ?? 0) * amount;

  /** What comes out of a box, on average. */
  const drops = (row) => {
    const entries = split(row.createData).map((entry) => entry.split('_'));
    const weights = entries.reduce((sum, [, weight]) => sum + Number(weight), 0);
    const mean = entries.reduce((sum, [id, weight]) => sum + item(id) * Number(weight), 0) / weights;
    return mean * number(row, 'outPut') * number(row, 'storeNum');
  };
  const chest = (id) => {
    const things = (tables.selectedChests ?? []).filter((row) => row.chestId === id).map((row) => item(row.chestItem));
    return things.reduce((sum, worth) => sum + worth, 0) / things.length;
  };
  /** Baskets and trees have no price: they are never sold. */
  function item(id) {
    const row = items.get(String(id));
    const tier = 2 ** (number(row, 'lv') - 1);
    switch (row?.isCreator) {
      case '0':
        return tier;
      case '1':
      case '2':
        return Number.NaN;
      case '3':
      case '6':
        return drops(row);
      case '4':
        return resource(row.useRestype, number(row, 'useResnum'));
      case '7':
        return row.useRestype === '103' ? (number(row, 'useResnum') / 1800) * HALF_HOUR : WAND * tier;
      case '9':
        return chest(row.id);
      case '10':
      case '11':
        return CARD_BOX;
      case '16':
        return HALF_HOUR;
      default:
        return 0;
    }
  }

  /** Random goods count with the least that can come out. */
  const entry = (kind, id, amount) => {
    if (kind === 1) return resource(id, amount);
    if (kind === 2) return item(id) * amount;
    // A card of the season, whichever it is.
    if (kind === 9) return CARD_BOX * amount;
    if (kind === 6) return resource(random.get(id)?.item, Number(split(random.get(id)?.randrange)[0]));
    return 0;
  };
  const bundle = (id) => {
    const row = bundles.get(String(id));
    return [1, 2, 3, 4, 5].reduce(
      (sum, k) => sum + entry(number(row, `itemtype${k}`), row?.[`item${k}`], number(row, `itemnum${k}`)),
      0,
    );
  };
  /** One of the store's own goods. */
  const goods = (row) => (row.items.length < 4 ? resource(row.items, number(row, 'itemsnum')) : item(row.items));

  /** The plain price: energy for a yuan in the smallest bag of diamonds. */
  const bag = (tables.shops ?? [])
    .filter((row) => row.type === '6')
    .sort((a, b) => number(a, 'price') - number(b, 'price'))[0];
  const plain = bag ? goods(bag) / number(bag, 'price') : 50;
  /** What so much energy costs without any discount, in whole yuan. */
  const listPrice = (worth) => Math.floor(worth / plain + 1e-9);

  return { resource, item, bundle, goods, plain, listPrice };
}

/** How many days a card lasts; a longer one is compared with the next shorter. */
const CARD_DAYS = { 170002: 7, 170003: 30, 170004: 365 };
/** The columns of a pass's table by what opens them. */
const TRACKS = { middle: ['xiaokelaoGift'], high: ['kelaoGift'], both: ['xiaokelaoGift', 'kelaoGift'] };
const passes = Object.values(JSON.parse(readFileSync(new URL('passes.json', import.meta.url), 'utf8')));
const tracks = passes.flatMap(({ levels, sells = {}, cups = {} }) =>
  [sells, ...Object.values(cups)].flatMap((goods) =>
    Object.entries(goods).map(([what, payId]) => [payId, [levels, 0, ...TRACKS[what]]]),
  ),
);
/** What is paid out step by step: its table, the first row that pays (a fund's first row is the purchase), the bundles. */
export const LADDERS = {
  170012: ['growFunds', 1, 'growGift'],
  170016: ['lifelongFunds', 1, 'lifelongGift'],
  ...Object.fromEntries(tracks),
};

/** Everything that is sold for money, with its price, the list price it shows, its worth and the highest true list price. */
export function offers(tables) {
  const { bundle, goods, listPrice, resource } = appraise(tables);
  const number = (row, column) => Number(row?.[column]) || 0;
  const offer = (table, row, price, shown, worth, shelf = table) => {
    return { name: `${table} ${row.id}`, row, price, shown, worth, list: listPrice(worth), shelf };
  };
  const rows = (name, make) => (tables[name] ?? []).map(make);
  const paid = [
    ...rows('shops', (row) => offer('shops', row, number(row, 'price'), 0, goods(row), `shops ${row.type}`)),
    ...rows('gifts', (row) =>
      offer('gifts', row, number(row, 'price'), number(row, 'Oriprice'), bundle(row.props), `gifts ${row.actType}`),
    ),
    ...rows('bubbleGifts', (row) =>
      offer('bubbleGifts', row, number(row, 'realPrice'), number(row, 'orgPrice'), bundle(row.propId)),
    ),
    ...rows('weekCycleGifts', (row) =>
      offer('weekCycleGifts', row, number(row, 'realAmount'), number(row, 'showAmount'), bundle(row.props)),
    ),
    ...rows('unlimitedGifts', (row) => offer('unlimitedGifts', row, number(row, 'price'), 0, bundle(row.orderGift))),
    ...rows('banks', (row) => offer('banks', row, number(row, 'price'), 0, resource(2, number(row, 'buyScore')))),
  ].filter(({ row, price }) => price > 0 && (row.moneyType ?? '5') === '5');
  const cards = rows('hotsells', (row, at, all) => {
    const made = offer('hotsells', row, number(row, 'price'), number(row, 'originalprice'), 0, row.id);
    if (LADDERS[row.id]) {
      const [table, first, ...columns] = LADDERS[row.id];
      const steps = (tables[table] ?? []).slice(first).flatMap((step) => columns.map((column) => step[column]));
      const worth = steps.reduce((sum, id) => sum + bundle(id), 0);
      return { ...made, worth, list: listPrice(worth) };
    }
    const shorter = all[at - 1];
    if (!CARD_DAYS[row.id] || !CARD_DAYS[shorter?.id]) return made;
    return { ...made, list: Math.floor((CARD_DAYS[row.id] / CARD_DAYS[shorter.id]) * number(shorter, 'price')) };
  });
  return [...paid, ...cards];
}

if (process.argv[1] && fileURLToPath(import.meta.url) === process.argv[1]) {
  import('./check.mjs').then(({ load }) => tell(load()));
}

function tell(tables) {
  const { bundle, item, listPrice } = appraise(tables);
  const asked = process.argv.slice(2);
  for (const id of asked) {
    const worth = tables.propss.some((row) => row.id === id) ? bundle(id) : item(id);
    console.log(`${id}: ${worth.toFixed(1)} energy, ¥${listPrice(worth)} at the plain price`);
  }
  if (!asked.length)
    for (const { name, price, shown, worth, list } of offers(tables))
      console.log(
        `${name}: ¥${price}${shown ? ` instead of ¥${shown}` : ''}, ${worth.toFixed(0)} energy, at most ¥${list}`,
      );
}
