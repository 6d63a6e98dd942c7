/* The cards that the store sells. Screens below the store lead there with these numbers. */

/** How long a VIP card lasts. */
export enum StoreCard {
  Week = 0,
  Month = 1,
  Year = 2,
}

/** What the window of the cards shows. */
export enum StoreCardView {
  Try = 0,
  Vip = 1,
  Ad = 2,
  WeelyPass = 3,
  /** The VIP card, for somebody who has had one. */
  Renewal = 4,
}

/* Numbers of the analytics: where a weekly pass was offered, and with which button. */

export enum WEEKLY_PASS_TRIGGER_SCENE {
  none = 0,
  notBuy = 1,
  hasBuy = 2,
  hasOneDay = 3,
  renewal = 4,
  plusEnergy = 5,
  storeHotSale = 6,
}

export enum WEEKLY_PASS_BUTTON {
  none = 0,
  pay = 1,
  renewal = 2,
}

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
