import { registerClass } from '#framework/classes/registry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { TabRankTipView } from './TabRankTipView';

const IS_FIRST_OPENING_KEY = 'tab_rank_first_open';
/** Seconds from the moment when all steps are shown until the window closes. */
const CLOSE_DELAY_SECONDS = 0.5;

/** Opens the window that explains the league. */
@registerClass('TabRankTipViewController')
export class TabRankTipViewController extends BaseViewController<TabRankTipView> {
  get isFirstShow(): boolean {
    return PrefUtils.getBool(IS_FIRST_OPENING_KEY, true);
  }

  set isFirstShow(isFirst: boolean) {
    PrefUtils.setBool(IS_FIRST_OPENING_KEY, isFirst);
  }

  showAll(): void {
    this.view?.showAll();
  }

  /** Called when the tutorial continues. Shows all steps for a moment, then closes the window. */
  async finish(): Promise<void> {
    this.showAll();
    await delayPromise(CLOSE_DELAY_SECONDS);
    this.hideView();
    this.isFirstShow = false;
  }
}
