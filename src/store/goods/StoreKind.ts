/** Pages of the store. */
export enum StoreKind {
  Store = 1,
  HotSale = 2,
  GiftPack = 3,
  ScoreStore = 4,
}
