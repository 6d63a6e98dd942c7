/** Kinds of rewards in the gift boxes. Values of the column `type` in the table "giftBoxss". */
export enum AdGiftType {
  None = 0,
  Power = 1,
  Diamond = 2,
  Prop = 3,
}

/** Number of rewards of each kind in the six boxes. */
export const REWARD_COUNTS: readonly (readonly [type: AdGiftType, count: number])[] = [
  [AdGiftType.Power, 3],
  [AdGiftType.Diamond, 2],
  [AdGiftType.Prop, 1],
];
