import type { Activity } from '#activity/Activity';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import type { NsGetActivityRank, EnRankType as Type } from '#schema/pb';
import { type RankList, RankLists, type RankPageRequest } from './RankLists';

/** Owns a page with the lists of a ranking, and keeps them while it is open. */
export abstract class RankListsController<V extends BaseView = BaseView> extends BaseViewController<V> {
  private readonly lists = new RankLists((wish) => this.requestPage(wish));

  abstract get activity(): Activity | undefined;
  /** Whose points are ranked here. */
  abstract get pass(): BasePassCardViewController | undefined;
  /** Rejects when the server refuses or does not answer. */
  protected abstract requestPage(wish: RankPageRequest): Promise<NsGetActivityRank>;

  getRankData(rankType: Type, rankDay = 0): RankList | undefined {
    return this.lists.get(rankType, rankDay);
  }

  isLoading(rankType: Type, rankDay = 0): boolean {
    return this.lists.isLoading(rankType, rankDay);
  }

  /** The next places of a list. False when they could not be had. */
  requestRankData(rankType: Type, rankDay = 0): Promise<boolean> {
    return this.lists.loadMore(rankType, rankDay);
  }

  clearRankData(): void {
    this.lists.clear();
  }

  /** The run that is ranked now, as the server calls it. */
  protected get runId(): string {
    return String(this.activity?.id ?? '');
  }
}
