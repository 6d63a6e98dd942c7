import type { CardData } from '../../records/CardData';
import type { CardMatchData } from '../../records/CardMatchData';
import type { UserCardDataModel } from '../../UserCardDataModel';

/**
 * Ways to sort the list. The last two show only the cards of one kind of album.
 * The reverse order of a value is its bitwise complement, so NUMUPDOWN is ~NUMDOWNUP.
 */
export enum MatSortType {
  DEFAULT = 0,
  NUMDOWNUP = 1,
  NUMUPDOWN = -2,
  QUALITYDOWNUP = 2,
  QUALITYUPDOWN = -3,
  MATCHFIRST = 3,
  MAINFIRST = 4,
}

/** Cards of which the player has more than one copy. Cards with few stars and many copies come first. */
export interface SpareCards {
  readonly main: readonly CardData[];
  readonly season: readonly CardData[];
}

/** Returns the number of copies that the player can give away. One copy always stays. */
export const sparesOf = (card: CardData): number => Math.max(0, card.count - 1);

export function spareCards(save: UserCardDataModel | undefined, hasSeason: boolean): SpareCards {
  const of = (albums: readonly CardMatchData[]) =>
    albums
      // Leaves out settled seasons, because the player has already got diamonds for their spare copies.
      .filter(({ isSettled }) => !isSettled)
      .flatMap(({ groupDatas }) => groupDatas.flatMap(({ cardDatas }) => cardDatas))
      .filter((card) => sparesOf(card) > 0 && card.belongBoxValid())
      .sort((a, b) => a.level - b.level || b.count - a.count);
  return { main: of(save?.mainDatas ?? []), season: hasSeason ? of(save?.matchDatas ?? []) : [] };
}

export function sortSpares({ main, season }: SpareCards, type: MatSortType): CardData[] {
  const by = (order: (a: CardData, b: CardData) => number) => [...main, ...season].sort(order);
  switch (type) {
    case MatSortType.NUMDOWNUP:
      return by((a, b) => a.count - b.count);
    case MatSortType.NUMUPDOWN:
      return by((a, b) => b.count - a.count);
    case MatSortType.QUALITYDOWNUP:
      return by((a, b) => a.level - b.level);
    case MatSortType.QUALITYUPDOWN:
      return by((a, b) => b.level - a.level);
    case MatSortType.MATCHFIRST:
      return [...season];
    case MatSortType.MAINFIRST:
      return [...main];
    default:
      return [...main, ...season];
  }
}
