import type { CardData } from '../../records/CardData';
import type { CardMatchData } from '../../records/CardMatchData';
import type { UserCardDataModel } from '../../UserCardDataModel';

/**
 * Ways to sort the list of spare cards. The last two show only the cards of the season or of the permanent albums.
 * The reverse of a sorting is its bitwise complement: NUMUPDOWN is ~NUMDOWNUP.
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

/** Cards with spare copies that the player can give for a wish. Cards with fewer stars come first. */
export interface SpareCards {
  readonly main: readonly CardData[];
  readonly season: readonly CardData[];
}

export const countSpares = (card: CardData): number => Math.max(0, card.count - 1);

export function findSpareCards(save: UserCardDataModel | undefined, hasSeason: boolean): SpareCards {
  const sparesIn = (albums: readonly CardMatchData[]) =>
    albums
      // Leaves out settled seasons, because the player has already got diamonds for their spare copies.
      .filter(({ isSettled }) => !isSettled)
      .flatMap(({ groupDatas }) => groupDatas.flatMap(({ cardDatas }) => cardDatas))
      .filter((card) => countSpares(card) > 0 && card.belongBoxValid())
      .sort((a, b) => a.level - b.level || b.count - a.count);
  return { main: sparesIn(save?.mainDatas ?? []), season: hasSeason ? sparesIn(save?.matchDatas ?? []) : [] };
}

export function sortSpares({ main, season }: SpareCards, type: MatSortType): CardData[] {
  const sortAll = (order: (a: CardData, b: CardData) => number) => [...main, ...season].sort(order);
  switch (type) {
    case MatSortType.NUMDOWNUP:
      return sortAll((a, b) => a.count - b.count);
    case MatSortType.NUMUPDOWN:
      return sortAll((a, b) => b.count - a.count);
    case MatSortType.QUALITYDOWNUP:
      return sortAll((a, b) => a.level - b.level);
    case MatSortType.QUALITYUPDOWN:
      return sortAll((a, b) => b.level - a.level);
    case MatSortType.MATCHFIRST:
      return [...season];
    case MatSortType.MAINFIRST:
      return [...main];
    default:
      return [...main, ...season];
  }
}
