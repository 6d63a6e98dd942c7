/** Conditions under which a gift pack is offered. The table "gifts" contains the numbers. */
export enum GiftBoxTriggerType {
  None = 0,
  Level = 1,
  UnlockBuild = 2,
  AllPowerEmpty = 3,
  DayPowerEmpty = 4,
  Seckill = 5,
  OnlineTime = 6,
  WeekPowerEmpty = 7,
}
