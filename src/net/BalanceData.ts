/*
 * Sorts settled ranking records into lists, one list per kind of event. `KEYS` translates the
 * activity type of a record into one of the strings in `BalanceData`, and `balanceByKey` uses that
 * table to collect the records under these strings. Nothing is kept between calls.
 */
import { EnActivityType } from '#schema/pb';
import type { GameRankSettleRecord } from './SingleRoomState';

/** Keys under which a login stores the player's ranking rewards in its `Context`. */
export const BalanceData = {
  ButtlyBalanceDataKey: 'ButtlyBalanceData',
  CupBalanceDataKey: 'CupBalanceData',
  MainBalanceDataKey: 'MainBalanceData',
  ChefBalanceDataKey: 'ChefBalanceData',
  PetBalanceDataKey: 'PetBalanceData',
  MidAtumBalanceDataKey: 'MidAtumBalanceData',
  BalloonBalanceDataKey: 'BalloonBalanceData',
  WorkShopBalanceDataKey: 'WorkShopBalanceData',
  TabBalanceDataKey: 'TabBalanceData',
  NewYearBalanceDataKey: 'NewYearBalanceData',
  LoverBalanceDataKey: 'LoverBalanceData',
  YuanXiaoBalanceDataKey: 'YuanXiaoBalanceData',
  GoddessDayBalanceDataKey: 'GoddessDayBalanceData',
  BingoBalanceDataKey: 'BingoBalanceData',
} as const;

/**
 * An event needs an entry here as well as a key in `BalanceData`; without the entry its records
 * are dropped without a log message. The names of the two sides do not always match, for example
 * `ACTIVITY_TYPE_NEW_RANK` and `TabBalanceDataKey`, so a key cannot be derived from the name of
 * the type.
 */
const KEYS = new Map<number, string>([
  [EnActivityType.ACTIVITY_TYPE_BUTTERFLY, BalanceData.ButtlyBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP, BalanceData.CupBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD, BalanceData.MainBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_CHEF, BalanceData.ChefBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_PET, BalanceData.PetBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_MIDATUM, BalanceData.MidAtumBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_BALLOON, BalanceData.BalloonBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_WORKSHOP, BalanceData.WorkShopBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_NEW_RANK, BalanceData.TabBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_WHITE_DAT, BalanceData.NewYearBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_LOVER, BalanceData.LoverBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_YUAN_XIAO, BalanceData.YuanXiaoBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_GODDESS_DAY, BalanceData.GoddessDayBalanceDataKey],
  [EnActivityType.ACTIVITY_TYPE_BINGO, BalanceData.BingoBalanceDataKey],
]);

/** Groups ranking rewards by their key in `BalanceData`. Leaves out events without a key. */
export function balanceByKey(records: readonly GameRankSettleRecord[]): Map<string, GameRankSettleRecord[]> {
  // Gets a key only once a record for it is found, so a reader must expect missing keys, not empty
  // lists.
  const lists = new Map<string, GameRankSettleRecord[]>();
  for (const record of records) {
    const key = KEYS.get(record.activityType);
    // Keeps the order of the input: records of the types chef, pet, chef give two records under
    // `ChefBalanceData` and one under `PetBalanceData`.
    if (key) lists.set(key, [...(lists.get(key) ?? []), record]);
  }
  return lists;
}
