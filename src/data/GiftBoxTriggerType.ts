/** What brings a gift pack on offer; the numbers stand in the table "gifts". */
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
