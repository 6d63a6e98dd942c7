// Everything that is sold for money, with what it is worth.
//   npx tsx content/offers.ts                                all offers
//   npx tsx content/offers.ts <id of a bundle or item> …     their worth, and what they cost at the plain price
import { fileURLToPath } from 'node:url';
import { number, readTables, type Tables } from './loadTables';
import { passes, type Track } from './passes';
import { appraise } from './worth';

export interface Offer {
  readonly name: string;
  readonly price: number;
  /** The price that is crossed out beside it; 0 shows none. */
  readonly shown: number;
  /** Tenths of the crossed-out price that remain; only packs tell it. */
  readonly discount?: string;
  /** In energy. */
  readonly worth: number;
  /** The highest true list price. */
  readonly list: number;
  /** What lies on the same shelf is compared. */
  readonly shelf: string;
}

/** One step of what is paid out little by little. */
interface Step {
  readonly name: string;
  /** Bundles; "0" is none. */
  readonly gifts: readonly string[];
}

const YUAN = '5';
/** How many days a card lasts; a longer one is compared with the next shorter. */
const CARD_DAYS: Readonly<Record<string, number>> = { 170002: 7, 170003: 30, 170004: 365 };
/** The columns of a pass's table by what opens them. */
const TRACK_COLUMNS: Readonly<Record<Track, readonly ('xiaokelaoGift' | 'kelaoGift')[]>> = {
  middle: ['xiaokelaoGift'],
  high: ['kelaoGift'],
  both: ['xiaokelaoGift', 'kelaoGift'],
};

/** What pays out step by step, by the till's ids. A fund's first row stands for the purchase. */
export function paidOutSteps(tables: Tables): ReadonlyMap<string, readonly Step[]> {
  const funds = [
    ['170012', tables.growFunds.map(({ id, growGift }) => ({ name: `growFunds ${id}`, gifts: [growGift] }))],
    [
      '170016',
      tables.lifelongFunds.map(({ id, lifelongGift }) => ({ name: `lifelongFunds ${id}`, gifts: [lifelongGift] })),
    ],
  ] as const;
  const tracks = Object.values(passes).flatMap(({ levels, sells = {}, cups = {} }) =>
    [sells, ...Object.values(cups)].flatMap((goods) =>
      Object.entries(goods).map(([track, id]) => {
        const columns = TRACK_COLUMNS[track as Track];
        const steps = tables[levels].map((row) => ({
          name: `${levels} ${row.id}`,
          gifts: columns.map((column) => row[column]),
        }));
        return [id, steps] as const;
      }),
    ),
  );
  return new Map([...funds.map(([id, steps]) => [id, steps.slice(1)] as const), ...tracks]);
}

export function offers(tables: Tables): readonly Offer[] {
  const { bundle, goods, listPrice, resource } = appraise(tables);
  const offer = (name: string, shelf: string, price: string, shown: string, worth: number): Offer => {
    return { name, price: number(price), shown: number(shown), worth, list: listPrice(worth), shelf };
  };
  const forMoney = <Row extends { readonly moneyType: string }>(rows: readonly Row[]) =>
    rows.filter(({ moneyType }) => moneyType === YUAN);
  const paid = [
    ...forMoney(tables.shops).map((row) => offer(`shops ${row.id}`, `shops ${row.type}`, row.price, '', goods(row))),
    ...forMoney(tables.gifts).map((row) => ({
      ...offer(`gifts ${row.id}`, `gifts ${row.actType}`, row.price, row.Oriprice, bundle(row.props)),
      discount: row.discount,
    })),
    ...tables.bubbleGifts.map((row) =>
      offer(`bubbleGifts ${row.id}`, 'bubbleGifts', row.realPrice, row.orgPrice, bundle(row.propId)),
    ),
    ...tables.weekCycleGifts.map((row) =>
      offer(`weekCycleGifts ${row.id}`, 'weekCycleGifts', row.realAmount, row.showAmount, bundle(row.props)),
    ),
    ...forMoney(tables.unlimitedGifts).map((row) =>
      offer(`unlimitedGifts ${row.id}`, 'unlimitedGifts', row.price, '', bundle(row.orderGift)),
    ),
    ...tables.banks.map((row) => offer(`banks ${row.id}`, 'banks', row.price, '', resource(2, number(row.buyScore)))),
  ];
  return [...paid.filter(({ price }) => price > 0), ...cards(tables)];
}

/** What the till sells one by one: cards, funds and passes. */
function cards(tables: Tables): readonly Offer[] {
  const { bundle, listPrice } = appraise(tables);
  const paidOut = paidOutSteps(tables);
  return tables.hotsells.map(({ id, price, originalprice }, i, all) => {
    const card = { name: `hotsells ${id}`, price: number(price), shown: number(originalprice), shelf: id };
    const steps = paidOut.get(id);
    if (steps) {
      const worth = steps.flatMap(({ gifts }) => gifts).reduce((sum, gift) => sum + bundle(gift), 0);
      return { ...card, worth, list: listPrice(worth) };
    }
    const shorter = all[i - 1];
    const [days, shorterDays] = [CARD_DAYS[id], CARD_DAYS[shorter?.id ?? '']];
    const plain = days && shorterDays ? Math.floor((days / shorterDays) * number(shorter?.price)) : 0;
    return { ...card, worth: 0, list: plain };
  });
}

function printOffers(tables: Tables, asked: readonly string[]): void {
  const { bundle, item, listPrice } = appraise(tables);
  for (const id of asked) {
    const worth = tables.propss.some((row) => row.id === id) ? bundle(id) : item(id);
    console.log(`${id}: ${worth.toFixed(1)} energy, ¥${listPrice(worth)} at the plain price`);
  }
  for (const { name, price, shown, worth, list: highest } of asked.length ? [] : offers(tables)) {
    const before = shown ? ` instead of ¥${shown}` : '';
    console.log(`${name}: ¥${price}${before}, ${worth.toFixed(0)} energy, at most ¥${highest}`);
  }
}

if (process.argv[1] && fileURLToPath(import.meta.url) === process.argv[1])
  printOffers(readTables(), process.argv.slice(2));
