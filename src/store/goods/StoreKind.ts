/** Pages of the store. The store window has no page for `ScoreStore`. */
export enum StoreKind {
  Store = 1,
  HotSale = 2,
  GiftPack = 3,
  ScoreStore = 4,
}
