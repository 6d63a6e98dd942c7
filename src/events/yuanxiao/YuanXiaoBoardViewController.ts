import { EventPageController } from '#activity/kit/pages/EventPageController';
import type { SeenFlag } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TipsManager } from '#framework/views/TipsManager';
import { BaseRankViewController } from '#rank/BaseRankViewController';
import { EnActivityType } from '#schema/pb';
import type { YuanXiaoBoardView } from './YuanXiaoBoardView';
import type { YuanXiaoController } from './YuanXiaoController';

const END_PAGE_KEY = 'showedYuanxiaoEndView';
const rules = () => Entry.getController('YuanXiaoController');

/** Stores whether the player has seen the help window in the current event run. */
export const rulesSeen = new SeenInRun('YuanXiao_Rule_first_open', EnActivityType.ACTIVITY_TYPE_YUAN_XIAO);

/** Stores whether the end page was shown. While there is unclaimed energy, the page counts as not seen. */
export const endPageSeen: SeenFlag = {
  get isSeen() {
    return !rules()?.hasUnclaimedEnergy && PrefUtils.getBool(END_PAGE_KEY);
  },
  mark: () => PrefUtils.setBool(END_PAGE_KEY, true),
};

export const isEndPageDue = (): boolean => {
  const { isActivityEnd = false, levelCanPlay = false, isParticipated = false } = rules() ?? {};
  return isActivityEnd && levelCanPlay && isParticipated;
};

/** Opens the page with the dumpling board. Players who have never earned dough cannot open it. */
@viewController('YuanXiaoBoardViewController')
export class YuanXiaoBoardViewController extends EventPageController<YuanXiaoBoardView> {
  protected get rules(): YuanXiaoController | undefined {
    return rules();
  }

  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    const { isPlayable = false, hasHadDough = false, record } = this.rules ?? {};
    if (!isPlayable || hasHadDough) {
      // Opening this page counts as taking part, even if the player has not seen the opening page.
      if (isPlayable && record) record.participate = true;
      super.showView(arg, callback);
      return;
    }
    TipsManager.instance?.show('no_enough_yuanxiao');
    callback?.(this);
  }

  override viewDidDisappear(): void {
    super.viewDidDisappear();
    if (isEndPageDue() && !endPageSeen.isSeen) Entry.getController('YuanXiaoOpenViewController')?.showView();
  }

  showHelpOnce(): void {
    if (!rulesSeen.isSeen) Entry.getController('YuanXiaoRuleViewController')?.showView();
  }

  openRanking(): void {
    Entry.getControllerByName('YuanXiaoRankViewController', BaseRankViewController)?.showView();
  }
}
