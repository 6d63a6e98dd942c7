/** Pages of the store window. `ScoreStore` has no page and is not used. */
export enum StoreKind {
  Store = 1,
  HotSale = 2,
  GiftPack = 3,
  ScoreStore = 4,
}

/**
 * A shop with more than `SECTION_SIZE` goods offers only some of them at the same time. `first` is the maximum for
 * goods whose column `first` is not 0, `others` is the maximum for the rest.
 */
export const SECTION = { first: 1, others: 5 } as const;
export const SECTION_SIZE = SECTION.first + SECTION.others;
