import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { EnRankType } from '#schema/pb';
import type { TabPastRankView } from './TabPastRankView';

/** Opens last week's results of one list. Call `showView` with the type of the list. */
@registerClass('TabPastRankViewController')
export class TabPastRankViewController extends BaseViewController<TabPastRankView> {
  override showView(type: EnRankType, callback?: (controller: this) => void): void {
    super.showView(type, callback);
  }
}
