import type { GameRankSettleRecord } from '#net/SingleRoomState';

/* What the start of the game asks of features that are still to be written. */

/** Shows what a ranking has brought, once its server has settled it. */
interface RankAward {
  rankBalance: readonly GameRankSettleRecord[];
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    CupRankAwardViewController: RankAward;
  }
}
