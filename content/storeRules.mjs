// Rules of everything that is sold or given by the store; check.mjs calls them.
import { appraise, eventGoods, LADDERS, offers } from './worth.mjs';

const split = (cell) => (cell ? String(cell).split(',') : []);
const RESOURCE = 1;
const ITEM = 2;
const RANDOM = 6;
/** What a paid order can deliver, the short drama (30) too; stars are earned, never bought. */
const SOLD_RESOURCES = ['1', '2', '3', '30', ...Object.keys(eventGoods)];
const PRODUCERS = ['1', '2'];
const FOREVER = '2';
/** The card tab's little shop: its bundle, what it is paid with, how many, how often a day. */
const CARD_SHOP = ['9990002', '9990003'];
const DAY = 1440;
/** Triggers whose packs have an entrance beside the room, and for how many seconds it may be dead after a look. */
const HAVE_ENTRANCE = ['1', '3', '4', '7'];
const MOST_PAUSE = 600;

export function checkStore(t, bad, { has, seeds }) {
  const number = (row, column) => Number(row?.[column]) || 0;
  const rows = (name) => t[name] ?? [];
  const items = new Map(rows('mergeItems').map((row) => [row.id, row]));
  const bundles = new Map(rows('propss').map((row) => [row.id, row]));
  const entries = (id) =>
    [1, 2, 3, 4, 5]
      .map((k) => ({ kind: number(bundles.get(id), `itemtype${k}`), id: bundles.get(id)?.[`item${k}`] }))
      .filter(({ kind }) => kind);
  const tags = rows('payTags').map((row) => row.id);

  // ---- honest prices
  const all = offers(t);
  for (const { name, row, price, shown, worth, list, shelf } of all) {
    if (Number.isNaN(worth)) bad(name, 'holds a basket or a tree; what one can make is never for sale');
    if (shown && !(shown > price && shown <= list))
      bad(name, `shows ¥${shown} crossed out, but its ${Math.round(worth)} energy would cost ¥${list}`);
    if (row.discount !== undefined && shown && Number(row.discount) !== Math.ceil((price / shown) * 100 - 1e-9) / 10)
      bad(name, `says ${row.discount}折; ¥${price} of ¥${shown} is another share`);
    if (row.discount !== undefined && !shown && number(row, 'discount')) bad(name, 'shows a discount of nothing');
    for (const other of all)
      if (other.shelf === shelf && other.price < price && !(other.worth < worth))
        bad(name, `costs more than ${other.name} and is not worth more`);
  }
  const { bundle, goods, item, resource } = appraise(t);
  for (const row of rows('shops'))
    if (['2', '3'].includes(row.moneyType) && Number.isNaN(goods(row)))
      bad(`shops ${row.id}`, 'sells a basket or a tree');
  for (const id of CARD_SHOP) {
    const [sold, currency, price] = split(rows('packArrays').find((row) => row.id === id)?.unlockprice);
    const worth = bundle(sold);
    if (resource(currency, price) > worth)
      bad(`packArrays ${id}`, `asks ${price} of resource ${currency} for ${worth} energy`);
  }

  // ---- what is in them
  const paid = [
    ...rows('gifts').map((row) => [`gifts ${row.id}`, row.props, row.Triggertype !== '0']),
    ...rows('bubbleGifts').map((row) => [`bubbleGifts ${row.id}`, row.propId, false]),
    ...rows('weekCycleGifts').map((row) => [`weekCycleGifts ${row.id}`, row.props, true]),
    ...rows('unlimitedGifts').map((row) => [`unlimitedGifts ${row.id}`, row.orderGift, false]),
    ...Object.values(LADDERS).flatMap(([table, first, ...columns]) =>
      rows(table)
        .slice(first)
        .flatMap((row) =>
          columns.filter((column) => row[column] !== '0').map((column) => [`${table} ${row.id}`, row[column], false]),
        ),
    ),
  ];
  for (const [name, id, popsUp] of paid) {
    if (!bundles.has(id)) bad(name, `no bundle ${id}`);
    const held = entries(id);
    for (const { kind, id: what } of held) {
      if (kind === RESOURCE && !SOLD_RESOURCES.includes(what))
        bad(name, `resource ${what} cannot be sold; goods of an event stand in eventGoods.json`);
      if (kind === ITEM && PRODUCERS.includes(items.get(what)?.isCreator)) bad(name, `sells producer ${what}`);
      if (kind === ITEM && items.get(what)?.isCreator === '4' && items.get(what).useRestype === '0')
        bad(name, `sells stars as item ${what}`);
      if (kind === RANDOM && popsUp) bad(name, 'random goods cannot be rolled in a pop-up');
    }
    const one = (test) => held.filter(test).length > 1;
    if (
      popsUp &&
      (one(({ kind }) => kind === ITEM) || held.some(({ kind, id: what }) => kind === RESOURCE && what === '3'))
    )
      bad(name, 'the pop-up shows diamonds, energy and one item only');
  }

  // ---- the shelves
  for (const type of new Set(rows('shops').map((row) => row.type))) {
    const shelf = rows('shops').filter((row) => row.type === type);
    if (shelf.length <= 6) continue;
    const known = shelf.filter((row) => row.first === '0' && split(row.unlockitems).every((id) => seeds.includes(id)));
    if (!shelf.some((row) => row.first !== '0') || known.length < 5)
      bad(`shops of type ${type}`, 'more than six goods need one that comes first and five that everybody may buy');
    if (new Set(shelf.map((row) => row.RefreshTime)).size > 1)
      bad(`shops of type ${type}`, 'a shelf that draws its goods must be refreshed as a whole');
  }

  // ---- packs
  for (const row of rows('gifts')) {
    const where = `gifts ${row.id}`;
    const triggers = split(row.Triggertype);
    if (!triggers.length || triggers.length !== split(row.TriggeNum).length)
      bad(where, 'write the trigger 0 for a pack that is always on offer, and one threshold for each trigger');
    if (row.type === FOREVER && number(row, 'countdown') && number(row, 'countdown') < DAY)
      bad(where, 'never comes back, so it must stay for a day at least');
    if (triggers.some((each) => HAVE_ENTRANCE.includes(each)) && number(row, 'winTime') > MOST_PAUSE)
      bad(where, `its entrance would be dead for ${row.winTime} seconds after a look (winTime)`);
  }
  for (const row of rows('threeLevelGifts')) {
    const where = `threeLevelGifts ${row.id}`;
    const [first, ...others] = split(row.pid).map((id) => rows('gifts').find((gift) => gift.id === id));
    if ([first, ...others].includes(undefined)) bad(where, 'names packs that do not exist');
    if (others.length === 3 && entries(first?.props).length > 2)
      bad(where, 'the small pack of the day has room for two goods');
  }
  for (const row of rows('payTags'))
    if (!has('weekCycleGifts', row.weekCycleGiftId)) bad(`payTags ${row.id}`, `no week gift ${row.weekCycleGiftId}`);

  // ---- the piggy bank
  rows('banks').forEach((row, i) => {
    const [least, most] = [number(row, 'buyScore'), number(row, 'limitScore')];
    if (number(row, 'level') !== i + 1) bad(`banks ${row.id}`, 'levels must follow each other');
    if (!(least > 0 && most > least && number(row, 'rate') > 0))
      bad(`banks ${row.id}`, 'needs 0 < buyScore < limitScore, rate > 0');
  });

  // ---- the little stall
  const layers = rows('unlimitedGiftPayLayers');
  const groups = split(rows('packArrays').find((row) => row.id === '9990047')?.unlockprice);
  for (const tag of ['nodifference', ...(groups.length ? tags : [])])
    if (layers.filter((row) => row.payTag === tag).length !== 1)
      bad('unlimitedGiftPayLayers', `needs one row for "${tag}"`);
  for (const layer of layers) {
    const where = `unlimitedGiftPayLayers ${layer.id}`;
    const chain = split(layer.giftIds).map((id) => rows('unlimitedGifts').find((row) => row.id === id));
    if (chain.includes(undefined)) bad(where, 'names goods that do not exist');
    if (chain.length < 6 || chain.filter((row) => row?.bonusLoop === '1').length !== 1)
      bad(where, 'needs six goods, and one at which it starts again');
    if (chain.slice(0, 3).some((row) => row?.moneyType === '5' && number(row, 'price')))
      bad(where, 'the first three goods cost no money');
    if (layer.giftIds !== layers[0].giftIds) bad(where, 'everybody sees the same goods at the same prices');
  }
  const ladder = rows('unlimitedGiftPoints');
  if (ladder.filter((row) => row.pointLoop === '1').length !== 1 || ladder.at(-1)?.pointLoop !== '1')
    bad('unlimitedGiftPoints', 'the last step, and only this one, repeats');
  for (const row of ladder)
    if (!has('propss', row.propsId)) bad(`unlimitedGiftPoints ${row.id}`, `no bundle ${row.propsId}`);

  // ---- funds: the first row stands for the purchase, and what was paid for can be reached
  let experience = rows('scenes').reduce((sum, row) => sum + number(row, 'xpreward'), 0);
  let highest = 1;
  for (const row of rows('levels')) {
    experience -= number(row, 'needxp');
    if (experience >= 0) highest++;
  }
  for (const [name, column] of [
    ['growFunds', 'growLevel'],
    ['lifelongFunds', 'lifelongLevel'],
  ])
    rows(name).forEach((row, i) => {
      if (i ? !(number(row, column) > number(rows(name)[i - 1], column)) : number(row, column))
        bad(`${name} ${row.id}`, 'levels rise from 0');
      if (number(row, column) > highest) bad(`${name} ${row.id}`, `the rooms lead to level ${highest}`);
    });

  // ---- goods for coins and diamonds cost at least what they are worth
  for (const row of rows('shops')) {
    const price = { 2: 5, 3: 0.5 }[row.moneyType] * number(row, 'price');
    if (row.items.length >= 4 && price && price < item(row.items) * 0.99 && row.type !== '2')
      bad(`shops ${row.id}`, `sells ${item(row.items)} energy for ${price}`);
  }
}
