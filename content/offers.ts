// Lists goods that are sold for money, with their worth.
//   npx tsx content/offers.ts                                the whole list
//   npx tsx content/offers.ts <id of a bundle or item> …     worth and undiscounted price of these
import { fileURLToPath } from 'node:url';
import { list, number, readTables, type Tables } from './loadTables';
import { passes, type Track } from './passes';
import { appraise } from './worth';

export interface Offer {
  readonly name: string;
  readonly price: number;
  /** Crossed-out price in yuan. 0 if none is shown. */
  readonly shown: number;
  /** Price in tenths of the crossed-out price, such as "6" for 60 %. Only for rows of the table `gifts`. */
  readonly discount?: string;
  /** Worth in energy. 0 if it is not computed, such as for special cards. */
  readonly worth: number;
  /** Undiscounted price in yuan. The crossed-out price must not be higher. */
  readonly list: number;
  /** Group of similar goods. Within a group, a higher price must give more. */
  readonly shelf: string;
}

/** One step of a fund or paid track, such as a pass level. */
interface Step {
  readonly name: string;
  /** Ids of the bundles that the step gives. "0" if it gives nothing. */
  readonly gifts: readonly string[];
}

const YUAN = '5';
/**
 * Days for which special cards are valid, by id. The undiscounted price of a longer card is computed from the price of
 * a shorter one.
 */
const CARD_DAYS: Readonly<Record<string, number>> = { 170002: 7, 170003: 30, 170004: 365 };
/** Columns with the rewards of each paid track. */
const TRACK_COLUMNS: Readonly<Record<Track, readonly ('xiaokelaoGift' | 'kelaoGift')[]>> = {
  middle: ['xiaokelaoGift'],
  high: ['kelaoGift'],
  both: ['xiaokelaoGift', 'kelaoGift'],
};

/**
 * Returns the steps of all funds and paid tracks, by their id in the table `hotsells`. The first row of a fund is its
 * purchase, and is left out.
 */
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
    ...tables.newPlayerGifts.flatMap(({ id, prices, giftId }) =>
      list(giftId).map((gift, i) =>
        offer(`newPlayerGifts ${id}, bundle ${gift}`, `newPlayerGifts ${id}`, list(prices)[i] ?? '', '', bundle(gift)),
      ),
    ),
    ...tables.banks.map((row) => offer(`banks ${row.id}`, 'banks', row.price, '', resource(2, number(row.buyScore)))),
  ];
  return [...paid.filter(({ price }) => price > 0), ...cards(tables)];
}

/** Returns the goods of the table `hotsells`, such as special cards, funds and passes. */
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
