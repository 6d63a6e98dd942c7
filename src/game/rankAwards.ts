import { Entry } from '#framework/Entry';
import { BalanceData, balanceByKey } from '#net/BalanceData';
import type { GameRankSettleRecord } from '#net/SingleRoomState';
import { Socket } from '#net/Socket';

/**
 * For each ranking: the key of its rewards in the data of the login, and the controller that shows them. A controller
 * that is listed twice gets the rewards of both rankings.
 */
const RANK_AWARDS = [
  [BalanceData.ButtlyBalanceDataKey, 'ButtlyRankAwardViewController'],
  [BalanceData.CupBalanceDataKey, 'CupRankAwardViewController'],
  [BalanceData.MainBalanceDataKey, 'MainRankAwardViewController'],
  [BalanceData.ChefBalanceDataKey, 'ChefRankAwardViewController'],
  [BalanceData.PetBalanceDataKey, 'PetRankAwardViewController'],
  [BalanceData.MidAtumBalanceDataKey, 'MidAtumRankAwardViewController'],
  [BalanceData.BalloonBalanceDataKey, 'BalloonRankAwardViewController'],
  [BalanceData.WorkShopBalanceDataKey, 'WorkShopRankAwardViewController'],
  [BalanceData.NewYearBalanceDataKey, 'MidAtumRankAwardViewController'],
  [BalanceData.LoverBalanceDataKey, 'LoverActivityRankAwardViewController'],
  [BalanceData.YuanXiaoBalanceDataKey, 'YuanXiaoRankAwardViewController'],
  [BalanceData.TabBalanceDataKey, 'TabRankRewardViewController'],
  [BalanceData.GoddessDayBalanceDataKey, 'GoddessDayRankAwardViewController'],
  [BalanceData.BingoBalanceDataKey, 'BingoRankAwardViewController'],
] as const;

const keyOf = (record: GameRankSettleRecord): string => JSON.stringify(record);

/**
 * Gives the rewards of ended rankings to the controllers that show them, at the login and while the player is playing.
 */
export class RankAwards {
  private readonly distributedKeys = new Set<string>();
  private stateSubscription: { unsubscribe(): void } | undefined;

  /** Call this after the login. `loginRecordsOf` returns the rewards that the data of the login contains for a key. */
  start(loginRecordsOf: (key: string) => readonly GameRankSettleRecord[] | undefined): void {
    this.distribute(loginRecordsOf);
    this.stateSubscription?.unsubscribe();
    this.stateSubscription = Socket.stateSignal.subscribe((state) => {
      const lists = balanceByKey(state?.player?.rankSettleRecordList ?? []);
      this.distribute((key) => lists.get(key));
    });
  }

  /**
   * Gives each controller its rewards. Leaves out rewards that the controller has already removed from its list,
   * because the state of the server room can still contain claimed rewards.
   */
  private distribute(recordsOf: (key: string) => readonly GameRankSettleRecord[] | undefined): void {
    for (const [key, name] of RANK_AWARDS) {
      const controller = Entry.getController(name);
      if (!controller) continue;
      const unclaimedKeys = new Set(controller.rankBalance.map(keyOf));
      const unclaimedRecords = (recordsOf(key) ?? []).filter(
        (each) => unclaimedKeys.has(keyOf(each)) || !this.distributedKeys.has(keyOf(each)),
      );
      for (const record of unclaimedRecords) this.distributedKeys.add(keyOf(record));
      if (unclaimedRecords.length || unclaimedKeys.size) controller.rankBalance = unclaimedRecords;
    }
  }
}
