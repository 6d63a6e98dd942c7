import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { showNotice } from '#activity/news/showNotice';
import { startGuide } from '#common/guides';
import { TabStage } from '#common/tabs/TabStage';
import { LevelChallengePassModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import type {} from '#pass/remind/PassCardRemindViewController';
import { EnActivityType } from '#schema/pb';
import type { CupListView } from './CupListView';
import { confirmRestart } from './confirmRestart';
import { enterCup } from './enterCup';
import { CallType, ShowType } from './RestartTipsViewController';
import { reportedState } from './reportedState';
import { trophyPath } from './trophyFigure';

export enum CupListItemType {
  NotHave = 0,
  Developing = 1,
  Lock = 2,
  Unlock = 3,
  Activity = 4,
}

export interface CupListItemData {
  readonly type: CupListItemType;
  /** The cup's row in the table. undefined for the last entry of the list, which is not a cup. */
  readonly model?: LevelChallengePassModel;
}

const PLAYABLE = 1;
/**
 * Preference that stores for which cups the animation of the opening lock was shown. Its keys have the form
 * "showed_<id>".
 */
const UNLOCK_SHOWN_KEY = 'cup_list_data';

const winnerNoticeSeen = new SeenInRun('cup_winner_greeted', EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP);
const shownUnlocks = () => PrefUtils.getObject<Record<string, boolean>>(UNLOCK_SHOWN_KEY);
const rules = () => Entry.getController('CupController');
const recordOf = (cupId: string) => PlayerManager.instance?.userData.cupData?.getCupData(cupId);

/** Opens the list of all cups, and lets the player start or enter one. */
@registerClass('CupListViewController')
export class CupListViewController extends BaseViewController<CupListView> {
  /** True if `offerPass()` has already offered the pass since the start of the game. It does so only once. */
  isShowRemindView = false;

  getDatas(): CupListItemData[] {
    const cups = LevelChallengePassModel.modelsArray.map((model) => ({ type: this.typeOf(model), model }));
    return [...cups.sort((a, b) => b.type - a.type), { type: CupListItemType.NotHave }];
  }

  getItemIsShowedUnlockAniByCupId(cupId: string): boolean {
    return recordOf(cupId)?.hadOpen() || shownUnlocks()[`showed_${cupId}`] === true;
  }

  setItemIsShowedUnlockAniByCupId(cupId: string, flag: boolean): void {
    PrefUtils.setObject(UNLOCK_SHOWN_KEY, { ...shownUnlocks(), [`showed_${cupId}`]: flag });
  }

  override viewDidAppear(): void {
    if (!startGuide('checkCupIntroGuide')) startGuide('checkCupUnlockGuide');
  }

  override viewDidDisappear(): void {
    Entry.getController('TabViewController')?.selectPreviousTab();
  }

  /** Starts the tutorial that unlocks the tab of the cups, if it is due. */
  tryStartUnlockGuide(): boolean {
    const tabs = Entry.getManager('TabBarManager')?.currentTabViewController;
    const isDue = tabs?.tryExecuteTabUnlockGuide(TabStage.Cup, 'ClickCupTabChecker', (started) => {
      if (started) startGuide('checkClickCupTabGuide');
    });
    if (!isDue && tabs?.isCupTabUnlocked) tabs.unlockBarItemAtIndex(TabStage.Cup);
    return isDue ?? false;
  }

  /** Enters a cup from the list. `isStarting` is true if the player starts it now. */
  async enter({ type, model }: CupListItemData, isStarting: boolean): Promise<void> {
    if (!model) return;
    const isEvent = type === CupListItemType.Activity;
    trackEvent(isStarting ? 'levelChallenge_start_btn' : 'levelChallenge_join_btn', {
      ...reportedState(model.id),
      activity_type: isEvent ? 1 : 2,
    });
    if (isStarting && isEvent && rules()?.doingLevelCupId && !(await this.confirmStart(model.id))) return;
    this.hideView();
    if (isEvent) await this.join(model.id);
    else if ((await enterCup(model.id)) && isStarting) this.begin(model.id);
  }

  /** Enters the event's cup, and starts it if this is possible. */
  async join(cupId: string): Promise<void> {
    if (!(await enterCup(cupId))) return;
    this.begin(cupId);
    this.offerPass(cupId);
  }

  /** If the player agrees, enters the cup, and the order bar starts it again. */
  async restart({ model }: CupListItemData): Promise<void> {
    if (!model || !(await confirmRestart(model.id))) return;
    trackEvent('levelChallenge_reset_btn', reportedState(model.id));
    this.hideView();
    if (await enterCup(model.id, TabStage.Board)) return;
    const cup = recordOf(model.id);
    if (cup) cup.needCollect = false;
  }

  /** Starts the cup if this is possible now. */
  begin(cupId: string): void {
    if (rules()?.canOpenCupActivity(cupId)) {
      const cup = recordOf(cupId);
      // If a cup is started again because its trophy was not won, some items for its last order are removed. A notice
      // tells the player.
      if (cup?.canRestart() && cup.removeTrophyItems()) {
        showNotice({ textKey: 'cup_news_again', figure: [trophyPath(cupId), 'an1', 'an2'], closingMode: 'withTap' });
      }
      rules()?.startCupActivity(cupId);
      PlayerManager.sync();
    }
    this.showWinnerNotice(cupId);
  }

  /** Tells players who have already won this trophy about the ranking of the event. Shown once in each event run. */
  private showWinnerNotice(cupId: string): void {
    const isEvent = rules()?.inLimitCupActivity && rules()?.limitCupId === cupId;
    if (!isEvent || !recordOf(cupId)?.isCupTaken || winnerNoticeSeen.isSeen) return;
    winnerNoticeSeen.mark();
    showNotice({ textKey: 'cup_news_won', figure: [trophyPath(cupId), 'an1', 'an2'], closingMode: 'withTap' });
  }

  private offerPass(cupId: string): void {
    if (this.isShowRemindView || !rules()?.activity?.isOnlineButClose()) return;
    this.isShowRemindView = true;
    const activity = EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP;
    Entry.getController('PassCardRemindViewController')?.showView({ activity, cupId });
  }

  private async confirmStart(cupId: string): Promise<boolean> {
    const answer = await Entry.getController('RestartTipsViewController')?.ask(ShowType.Begin, cupId);
    return answer !== undefined && answer !== CallType.Cancel;
  }

  private typeOf({ id, condition }: LevelChallengePassModel): CupListItemType {
    const cups = rules();
    if (cups?.getHaseActivityByCupId(id) && cups.levelValid) return CupListItemType.Activity;
    if (condition !== PLAYABLE) return CupListItemType.Developing;
    return recordOf(id)?.isLevelValid() ? CupListItemType.Unlock : CupListItemType.Lock;
  }
}
