/** Numbers of the shops, for the column `type` of the table "shops". They are also part of keys in the save. */
export enum ShopType {
  None = 0,
  EveryDay = 1,
  TimeDis = 2,
  Valuable = 3,
  Treasure = 4,
  Power = 5,
  Diamond = 6,
  Coin = 7,
  Video = 8,
  EggCoin = 9,
  AvatarBox = 10,
  BusinessCard = 11,
  Review = 999,
}
