import type { Activity } from '#activity/Activity';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import type { NsGetActivityRank, EnRankType as Type } from '#schema/pb';
import { type RankList, RankLists, type RankPageRequest } from './RankLists';

/** Opens a page with ranking lists, and stores the lists while the page is open. */
export abstract class RankListsController<V extends BaseView = BaseView> extends BaseViewController<V> {
  private readonly lists = new RankLists((pageRequest) => this.requestPage(pageRequest));

  abstract get activity(): Activity | undefined;
  /** The pass whose points are ranked. */
  abstract get pass(): BasePassCardViewController | undefined;
  /** Requests one page of a list. Rejects if the server refuses it or does not respond. */
  protected abstract requestPage(pageRequest: RankPageRequest): Promise<NsGetActivityRank>;

  getRankData(rankType: Type, rankDay = 0): RankList | undefined {
    return this.lists.get(rankType, rankDay);
  }

  isLoading(rankType: Type, rankDay = 0): boolean {
    return this.lists.isLoading(rankType, rankDay);
  }

  /** Loads the next page of a list. Resolves to false if the request fails. */
  requestRankData(rankType: Type, rankDay = 0): Promise<boolean> {
    return this.lists.loadMore(rankType, rankDay);
  }

  clearRankData(): void {
    this.lists.clear();
  }

  /** Id of the event run. Empty if there is none. */
  protected get runId(): string {
    return String(this.activity?.id ?? '');
  }
}
