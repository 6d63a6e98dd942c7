import { GetType } from '#data/enums/GetType';
import type { PassName } from '#pass/passes';

/**
 * Settings of an event's ranking. They are needed even if the code of the event is not loaded, because players can
 * claim their rewards after the event.
 */
export interface RankingSettings {
  /**
   * The pass whose points are ranked. Its row in content/passes.json needs `"ranked": true`, so that the server ranks
   * the players.
   */
  readonly pass: PassName;
  /** The folder with the prefabs of the ranking. */
  readonly folder: string;
  readonly awards: {
    /** The name of the reward window in activity/popups/flows.ts. */
    readonly popup: string;
    /** Source of these rewards, as it is reported to analytics. */
    readonly getType: GetType;
    readonly report: string;
    /** True if the report contains the server's name of the event, not the name of the pass. */
    readonly reportsEventName?: boolean;
  };
}

/**
 * Rankings by pass points. Each key is the beginning of class names, such as "MainRankViewController" and
 * "MainRankView".
 */
export const rankings = {
  Main: {
    pass: 'MainPassCard',
    folder: 'remote/-passCard/-mainPassCard/rank/prefab',
    awards: { popup: 'MainRankAwardTask', getType: GetType.CupRankAward, report: 'rank_summarize' },
  },
  GoddessDay: {
    pass: 'GoddessDayPass',
    folder: 'remote/-activity/-goddessday/passRank/prefab',
    awards: { popup: 'GoddessDayRankAwardTask', getType: GetType.GoddessDayRankAward, report: 'rank_summarize' },
  },
  Buttly: {
    pass: 'ButterFlyPassCard',
    folder: 'remote/-butterfly/rank/prefab',
    awards: {
      popup: 'ButtlyRankAwardTask',
      getType: GetType.ButtlyRankAward,
      report: 'rank_summarize',
      reportsEventName: true,
    },
  },
  LoverActivity: {
    pass: 'LoverPassCard',
    folder: 'remote/-activity/-lover/rank/prefab',
    awards: { popup: 'LoverRankAwardTask', getType: GetType.LoverActivityRankAward, report: 'rank_summarize' },
  },
  Balloon: {
    pass: 'BalloonPassCard',
    folder: 'remote/-balloon/rank/prefab',
    awards: { popup: 'BalloonRankAwardTask', getType: GetType.BalloonRankAward, report: 'rank_balloon' },
  },
  WorkShop: {
    pass: 'SpritePassCard',
    folder: 'remote/-activity/-workShop/rank/prefab',
    awards: { popup: 'WorkShopRankAwardTask', getType: GetType.WorkShopRankAward, report: 'rank_summarize' },
  },
  Cup: {
    pass: 'SummerPasscard',
    folder: 'remote/-cup/rank/prefab',
    awards: {
      popup: 'CupRankAwardTask',
      getType: GetType.CupRankAward,
      report: 'levelChallenge_rank_summarize',
    },
  },
  Chef: {
    pass: 'ChefPassCard',
    folder: 'remote/-activity/-chef/rank/prefab',
    awards: { popup: 'ChefRankAwardTask', getType: GetType.CupRankAward, report: 'rank_summarize' },
  },
  YuanXiao: {
    pass: 'YuanxiaoPass',
    folder: 'remote/-activity/-yuanxiao/rank/prefabs',
    awards: { popup: 'YuanXiaoRankAwardTask', getType: GetType.YuanXiaoRankAward, report: 'rank_summarize' },
  },
  Pet: {
    pass: 'PetPassCard',
    folder: 'remote/-pet/rank/prefab',
    awards: { popup: 'PetRankAwardTask', getType: GetType.PetRankAward, report: 'rank_summarize' },
  },
  MidAtum: {
    pass: 'NewYearPassCard',
    folder: 'remote/-activity/-midautumn/rank/prefabs',
    awards: { popup: 'MidAtumRankAwardTask', getType: GetType.MidAtumRankAward, report: 'rank_summarize' },
  },
  Bingo: {
    pass: 'BingoPassCard',
    folder: 'remote/-activity/-bingo/passRank/prefab',
    awards: { popup: 'BingoRankAwardTask', getType: GetType.BingoRankAward, report: 'rank_summarize' },
  },
} as const satisfies Readonly<Record<string, RankingSettings>>;

export type Ranking = keyof typeof rankings;
