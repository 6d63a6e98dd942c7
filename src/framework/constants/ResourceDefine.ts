/** Resources, such as coins or energy. Saves and the server use these numbers, so don't change them. */
export enum ResourceType {
  Star = 0,
  Power = 1,
  Diamond = 2,
  Coin = 3,
  Exp = 4,
  Money = 5,
  Video = 6,
  Rose = 15,
  OmnipotentPuzzle = 16,
  Jigsaw = 17,
  CupStar = 18,
  PetPassValue = 19,
  MidAutumn = 20,
  ScratchCoin = 21,
  ScratchPassValue = 22,
  Hammer = 23,
  MainBp = 24,
  IceDice = 25,
  LuckyDice = 26,
  RandomSource = 27,
  ChefPower = 28,
  Pickaxe = 29,
  ShortVideo = 30,
  MeteorPiece = 31,
  FortunateCat = 32,
  GoldenPig = 35,
  NewYear = 36,
  LoverRewardTicket = 37,
  Lover_star = 38,
  TangYuan = 39,
  Shell = 40,
  BingoCoin = 41,
}

/** Why an amount is subtracted from a resource. For diamonds, this is reported to analytics. */
export enum UseType {
  None = 0,
  BuyPower = 1,
  Unlock = 2,
  Quicken = 3,
  BuyItem = 4,
  BuyProp = 5,
  BuyCoin = 6,
  BuyAd = 7,
  LittleShop = 8,
  StoreRefresh = 9,
  UnlockPassCasrd = 10,
  ScratchRefresh = 11,
  ScratchClean = 12,
  UnlockWareHouse = 13,
  OpenLoopTask = 14,
  ClearActivityData = 15,
  Activity = 16,
  Bingo = 17,
}

/**
 * Kinds of deliveries to the player, such as a purchase or a mail. For each kind, the save has a list of delivered ids,
 * so that nothing is granted twice.
 */
export enum OrderType {
  Store = 0,
  Mail = 1,
  Notice = 2,
  Invite = 3,
  Send = 4,
}

/** The kinds of energy. Each one refills with time. */
export const PowerTypeList: readonly ResourceType[] = [ResourceType.Power, ResourceType.ChefPower];

/** Minutes until the player gets 1 energy. Energy refills up to `MAX_POWER`. */
export const RE_ONE_POWER_MINUTE = 2;
export const MAX_POWER = 100;

/** These values replace the two above while a weekly pass is valid, except for the energy of the kitchen. */
export const WEEKLYPASS_RE_ONE_POWER_MINUTE = 1;
export const WEEKLYPASS_MAX_POWER = 120;
