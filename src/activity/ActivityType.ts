/**
 * Kind of a gift pack. For many packs, this is the live event with which they are sold. Column `actType` of the table
 * "gifts".
 */
export enum ActivityType {
  None = 0,
  Common = 1,
  Double11 = 3,
  NewYear = 4,
  YuanXiao = 5,
  Lover = 6,
  Jigsaw = 7,
  ActivityPack = 8,
  ActivityPackage = 9,
  Card = 10,
  MidAtum = 11,
  Scratch = 12,
  Balloon = 13,
  Halloween = 14,
  Firefly = 15,
  Thanksgiving = 16,
  Workshop = 17,
  Candy = 18,
  Christmas = 19,
  NewYearDance = 20,
  RoseAndKnight = 21,
  YearsEve = 22,
  GoldenPig = 23,
  ShortVideo = 24,
}
