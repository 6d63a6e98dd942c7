/** Duration of a VIP card. */
export enum StoreCard {
  Week = 0,
  Month = 1,
  Year = 2,
}

/** Content of the window for special cards. */
export enum StoreCardView {
  Try = 0,
  Vip = 1,
  Ad = 2,
  WeelyPass = 3,
  /** Reminder to buy or renew a VIP card. */
  Renewal = 4,
}

/** The situation in which a weekly pass was offered. This number is used in reports. */
export enum WEEKLY_PASS_TRIGGER_SCENE {
  none = 0,
  notBuy = 1,
  hasBuy = 2,
  hasOneDay = 3,
  renewal = 4,
  plusEnergy = 5,
  storeHotSale = 6,
}

/** The button that the player has tapped. This number is used in reports. */
export enum WEEKLY_PASS_BUTTON {
  none = 0,
  pay = 1,
  renewal = 2,
}

/** The reason why the window for the weekly pass has opened. This number is used in reports. */
export enum WEEKLY_PASS_ENTRENCE {
  none = 0,
  activeOpening = 1,
  plusEnergyBubble = 2,
  oneDayPopUp = 3,
  expiredPopUp = 4,
}

export interface StoreCardOpening {
  readonly StoreCardView: StoreCardView;
  readonly triggerScene?: WEEKLY_PASS_TRIGGER_SCENE;
  readonly entrence?: WEEKLY_PASS_ENTRENCE;
}
