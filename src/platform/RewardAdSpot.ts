/**
 * Features in which the player can watch a video for a reward. Analytics use the names. Each number is the position of
 * the daily limit in the table column `adLimitTimes`.
 */
export enum RewardAdSpot {
  None = 0,
  VideoGetPower = 1,
  StoreBuyBtn = 2,
  StoreRefreshBtn = 3,
  BoardItemUnlock = 4,
  BoardItemSpeedup = 5,
  VipRemedyDailyReward = 6,
  NationalTaskRefresh = 7,
  StoreAdBuyPower = 8,
  StoreAdBuyDiamond = 9,
  StoreAdBuyCoin = 10,
  StoreAdBuyBox = 11,
  StoreAdBuyAd = 12,
  LittleShop = 13,
  RosePassTaskRefresh = 14,
  MainCardTaskRefresh = 15,
  CardVideoChest = 16,
  SignIn = 17,
  AdGiftBox = 18,
  ScratchRefresh = 19,
  ChefVideoGetPower = 20,
  GoddessDay = 21,
}
