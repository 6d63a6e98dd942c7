import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { EnRankType } from '#schema/pb';
import type { TabPastRankView } from './TabPastRankView';

/** How a list ended last week; opened with its type. */
@registerClass('TabPastRankViewController')
export class TabPastRankViewController extends BaseViewController<TabPastRankView> {
  override showView(type: EnRankType, callback?: (controller: this) => void): void {
    super.showView(type, callback);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    TabPastRankViewController: TabPastRankViewController;
  }
}
