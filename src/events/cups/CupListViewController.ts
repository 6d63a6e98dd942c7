import { SeenInRun } from '#activity/kit/SeenInRun';
import { showNotice } from '#activity/news/showNotice';
import { startGuide } from '#common/guides';
import { TabStage } from '#common/tabs/TabStage';
import { LevelChallengePassModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/PrefUtils';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import type {} from '#pass/remind/PassCardRemindViewController';
import { EnActivityType } from '#schema/pb';
import type { CupListView } from './CupListView';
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
  /** None closes the list. */
  readonly model?: LevelChallengePassModel;
}

const PLAYABLE = 1;
/** Which cups have been seen to unlock, by "showed_<id>". */
const UNLOCK_SHOWN_KEY = 'cup_list_data';

const winnerGreeted = new SeenInRun('cup_winner_greeted', EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP);
const seen = () => PrefUtils.getObject<Record<string, boolean>>(UNLOCK_SHOWN_KEY);
const rules = () => Entry.getController('CupController');
const recordOf = (cupId: string) => PlayerManager.instance?.userData.cupData?.getCupData(cupId);

/** The cups that there are, and the ways into them. */
@registerClass('CupListViewController')
export class CupListViewController extends BaseViewController<CupListView> {
  /** The last offer of the event's pass comes once in a run of the game. */
  isShowRemindView = false;

  getDatas(): CupListItemData[] {
    const cups = LevelChallengePassModel.modelsArray.map((model) => ({ type: this.typeOf(model), model }));
    return [...cups.sort((a, b) => b.type - a.type), { type: CupListItemType.NotHave }];
  }

  getItemIsShowedUnlockAniByCupId(cupId: string): boolean {
    return recordOf(cupId)?.hadOpen() || seen()[`showed_${cupId}`] === true;
  }

  setItemIsShowedUnlockAniByCupId(cupId: string, flag: boolean): void {
    PrefUtils.setObject(UNLOCK_SHOWN_KEY, { ...seen(), [`showed_${cupId}`]: flag });
  }

  override viewDidAppear(): void {
    if (!startGuide('checkCupIntroGuide')) startGuide('checkCupUnlockGuide');
  }

  override viewDidDisappear(): void {
    Entry.getController('TabViewController')?.selectPreviousTab();
  }

  /** The tab unlocks before the player's eyes; true when that was due. */
  tryStartUnlockGuide(): boolean {
    const tabs = Entry.getManager('TabBarManager')?.currentTabViewController;
    const isDue = tabs?.tryExecuteTabUnlockGuide(TabStage.Cup, 'ClickCupTabChecker', (started) => {
      if (started) startGuide('checkClickCupTabGuide');
    });
    if (!isDue && tabs?.isCupTabUnlocked) tabs.unlockBarItemAtIndex(TabStage.Cup);
    return isDue ?? false;
  }

  /** Into a cup that was played before, or that begins now. */
  async enter({ type, model }: CupListItemData, begins: boolean): Promise<void> {
    if (!model) return;
    const isEvent = type === CupListItemType.Activity;
    trackEvent(begins ? 'levelChallenge_start_btn' : 'levelChallenge_join_btn', {
      ...reportedState(model.id),
      activity_type: isEvent ? 1 : 2,
    });
    if (begins && isEvent && rules()?.doingLevelCupId && !(await this.confirm(ShowType.Begin))) return;
    this.hideView();
    if (isEvent) await this.join(model.id);
    else if ((await enterCup(model.id)) && begins) this.begin(model.id);
  }

  /** Into the cup of the event; an open event begins a new run of it. */
  async join(cupId: string): Promise<void> {
    if (!(await enterCup(cupId))) return;
    this.begin(cupId);
    this.offerPass(cupId);
  }

  /** Once more, after its time was up: the cup's board does it when it opens. */
  async restart({ model }: CupListItemData): Promise<void> {
    const cup = model && recordOf(model.id);
    if (!cup || !(await this.confirm(ShowType.Restart))) return;
    trackEvent('levelChallenge_reset_btn', reportedState(cup.cupId));
    cup.needCollect = true;
    this.hideView();
    if (!(await enterCup(cup.cupId, TabStage.Board))) cup.needCollect = false;
  }

  /** Nothing happens to a cup that cannot begin now. */
  begin(cupId: string): void {
    if (rules()?.canOpenCupActivity(cupId)) {
      const cup = recordOf(cupId);
      // As one's own cup, which says so when it asks.
      if (cup?.canRestart() && cup.removeTrophyItems()) {
        showNotice({ words: 'cup_news_again', figure: [trophyPath(cupId), 'an1', 'an2'], goes: 'withTap' });
      }
      rules()?.startCupActivity(cupId);
      PlayerManager.sync();
    }
    this.showWinnerNotice(cupId);
  }

  /** Trophy and room stay his: in the event he plays for its ranking and its achievements. */
  private showWinnerNotice(cupId: string): void {
    const isEvent = rules()?.inLimitCupActivity && rules()?.limitCupId === cupId;
    if (!isEvent || !recordOf(cupId)?.isCupTaken || winnerGreeted.isSeen) return;
    winnerGreeted.mark();
    showNotice({ words: 'cup_news_won', figure: [trophyPath(cupId), 'an1', 'an2'], goes: 'withTap' });
  }

  private offerPass(cupId: string): void {
    if (this.isShowRemindView || !rules()?.activity?.isOnlineButClose()) return;
    this.isShowRemindView = true;
    const activity = EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP;
    Entry.getController('PassCardRemindViewController')?.showView({ activity, cupId });
  }

  private async confirm(type: ShowType): Promise<boolean> {
    const answer = await Entry.getController('RestartTipsViewController')?.ask(type);
    return answer !== undefined && answer !== CallType.Cancel;
  }

  private typeOf({ id, condition }: LevelChallengePassModel): CupListItemType {
    const cups = rules();
    if (cups?.getHaseActivityByCupId(id) && cups.levelValid) return CupListItemType.Activity;
    if (condition !== PLAYABLE) return CupListItemType.Developing;
    return recordOf(id)?.isLevelValid() ? CupListItemType.Unlock : CupListItemType.Lock;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CupListViewController: CupListViewController;
  }
}
