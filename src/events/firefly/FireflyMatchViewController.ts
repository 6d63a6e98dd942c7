import type { VisitEnd } from '#activity/Activity';
import { EventPageController } from '#activity/kit/pages/EventPageController';
import type { Rect } from '#engine/math';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { LoadingManager } from '#framework/views/LoadingManager';
import { TipsManager } from '#framework/views/TipsManager';
import type { FireflyController } from './FireflyController';
import { FireflyMatchStatus as Status } from './FireflyDefine';
import type { FireflyMatchController } from './FireflyMatchController';
import type { FireflyMatchView } from './FireflyMatchView';

/** What opened the page. */
export enum FireflyViewOpenType {
  ClickButton = 0,
  CheckOver = 1,
  /** The page opened automatically because a match was over. */
  WindUpFormOpenGame = 2,
  IconClick = 3,
}

/** Opens the page of the match after its data was loaded. */
@viewController('FireflyMatchViewController')
export class FireflyMatchViewController extends EventPageController<FireflyMatchView> {
  protected override readonly until: VisitEnd = 'endOfShow';
  private from = FireflyViewOpenType.ClickButton;

  protected get rules(): FireflyController | undefined {
    return Entry.getController('FireflyController');
  }

  override showView(from = FireflyViewOpenType.ClickButton, callback?: (controller: this) => void): void {
    this.from = from;
    super.showView(from, callback);
  }

  /**
   * Opens the page, or the window in which the player can start a match. If neither is possible, tells the player why.
   */
  tryEnterView(): void {
    const { match, rules } = this;
    if (!match || !rules) return;
    const isRunning = rules.isPlayable && match.status === Status.MATCHING;
    if (match.getIsGameOver || isRunning) this.showView(FireflyViewOpenType.IconClick);
    else if (!rules.levelCanPlay) this.showLevelTooLow();
    else if (rules.activity?.isOnlineButNotOpen()) this.showTooEarly();
    else if (!rules.isPlayable) this.showOver();
    else if (!rules.canJoinMatch) TipsManager.instance?.show('tips_firefly01');
    else if (match.status === Status.SEARCHING) TipsManager.instance?.show('tips_firefly02');
    else Entry.getController('FireflyEndViewController')?.showView();
  }

  /** True if the match is over and its reward can still be claimed. */
  canCheckShowView(): boolean {
    return (this.rules?.canVisit(this.until) && this.match?.getIsGameOver) ?? false;
  }

  /** World bounds of a part of the page, for the tutorial. */
  rectOf(what: 'own' | 'rivals' | 'teams' | 'treasure' | 'slogan'): Rect | undefined {
    return this.view?.isActive() ? this.view.rectOf(what) : undefined;
  }

  /**
   * Requests the data of the match if it is missing, or if the page was opened with `ClickButton`. Returns false if no
   * data arrives.
   */
  protected override async checkReady(): Promise<boolean> {
    const { match } = this;
    if (!match) return false;
    if (!match.matchData || this.from === FireflyViewOpenType.ClickButton) {
      const spinner = LoadingManager.instance?.showLoading();
      const hasResponse = await match.upMatchData();
      LoadingManager.instance?.hideLoading(spinner);
      if (!hasResponse) {
        // If the server has just answered that the match no longer exists, offers the next match.
        if (match.status === Status.WAITING) this.tryEnterView();
        else TipsManager.instance?.show('UI_internet_error');
        return false;
      }
    }
    match.checkGameOver();
    return true;
  }

  protected override showLevelTooLow(): void {
    TipsManager.instance?.show('UI_tishi_lowlevel');
  }

  private get match(): FireflyMatchController | undefined {
    return Entry.getController('FireflyMatchController');
  }
}
