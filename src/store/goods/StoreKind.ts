/** Pages of the store window. `ScoreStore` has no page and is not used. */
export enum StoreKind {
  Store = 1,
  HotSale = 2,
  GiftPack = 3,
  ScoreStore = 4,
}
