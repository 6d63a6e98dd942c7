import { Entry } from '#framework/Entry';
import { BalanceData, balanceByKey } from '#net/BalanceData';
import type { GameRankSettleRecord } from '#net/SingleRoomState';
import { Socket } from '#net/Socket';

/** Whose rank rewards wait under which key of the login; who stands here twice gets both lists. */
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

/** Honours have no id. */
const nameOf = (record: GameRankSettleRecord): string => JSON.stringify(record);

/** Hands the rewards of ended rankings to those who show them, each once: also a week that ends while somebody plays. */
export class RankAwards {
  private readonly handed = new Set<string>();
  private following: { unsubscribe(): void } | undefined;

  /** `atLogin` gives what the login has brought under a key. */
  follow(atLogin: (key: string) => readonly GameRankSettleRecord[] | undefined): void {
    this.handOut(atLogin);
    this.following?.unsubscribe();
    this.following = Socket.stateSignal.subscribe((state) => {
      const lists = balanceByKey(state?.player?.rankSettleRecordList ?? []);
      this.handOut((key) => lists.get(key));
    });
  }

  /** The server goes on listing what was fetched until a save tells that it has arrived. */
  private handOut(recordsOf: (key: string) => readonly GameRankSettleRecord[] | undefined): void {
    for (const [key, name] of RANK_AWARDS) {
      const award = Entry.getController(name);
      if (!award) continue;
      const waiting = new Set(award.rankBalance.map(nameOf));
      const due = (recordsOf(key) ?? []).filter((each) => waiting.has(nameOf(each)) || !this.handed.has(nameOf(each)));
      for (const record of due) this.handed.add(nameOf(record));
      if (due.length || waiting.size) award.rankBalance = due;
    }
  }
}
