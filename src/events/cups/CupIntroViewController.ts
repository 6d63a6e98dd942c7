import { startGuide } from '#common/guides';
import { TabStage } from '#common/tabs/TabStage';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { runUntilEvent } from '#guide/runUntilEvent';
import type { CupAchieveData } from './CupAchieveData';
import type { CupData } from './CupData';
import type { CupIntroView } from './CupIntroView';
import { enterCup } from './enterCup';

export enum CupIntroSelectType {
  ACHIEVE = 0,
  LEVEL = 1,
}

export interface CupIntroOpening {
  readonly type: CupIntroSelectType;
  readonly cupId: string;
}

const startCupTutorial = () => startGuide('checkCupStartGuide');
const rules = () => Entry.getController('CupController');
const achievements = () => Entry.getController('CupAchieveTaskController');

/** Explains how to win a cup, and shows the achievements of the event's cup. */
@registerClass('CupIntroViewController')
export class CupIntroViewController extends BaseViewController<CupIntroView> {
  private closed: (() => void) | undefined;

  get curCupId(): string {
    return rules()?.userCupData?.curCupId ?? '';
  }

  isInLimitCupActivity(): boolean {
    return (rules()?.isActivityOpen ?? false) && this.isLimitCupId(this.curCupId);
  }

  getLimitCupData(): CupData | undefined {
    return rules()?.limitCupData;
  }

  isLimitCupId(cupId: string): boolean {
    return cupId !== '' && rules()?.limitCupId === cupId;
  }

  showViewWithType(type = CupIntroSelectType.ACHIEVE, cupId = this.curCupId, closed?: () => void): void {
    this.closed?.();
    this.closed = closed;
    const opening: CupIntroOpening = { type, cupId };
    this.showView(opening, () => {
      // Calls the callback at once if the window could not be opened.
      if (!this.view?.isActive()) this.callClosed();
    });
  }

  /** Shows how to win the cup. */
  explain(cupId?: string): Promise<void> {
    return new Promise((closed) => this.showViewWithType(CupIntroSelectType.LEVEL, cupId, closed));
  }

  getSortAchieveDatas(): readonly CupAchieveData[] {
    return achievements()?.getSortAchieveDatas() ?? [];
  }

  rewardAchieve(achievement: CupAchieveData, from: Point): void {
    if (achievements()?.claim(achievement, from)) this.view?.onRewardAchieve(achievement);
  }

  /** Opens the board of the cup. If the player is in the main game, enters the cup first. */
  async goToBoard(cupId: string): Promise<void> {
    this.hideView();
    const tabs = Entry.getManager('TabBarManager');
    if (tabs?.isInCupModule) {
      tabs.currentTabViewController?.selectTabBarItemAtStage(TabStage.Board, true);
      return;
    }
    Entry.getController('CupListViewController')?.hideView();
    await enterCup(cupId, TabStage.Board);
  }

  override viewDidDisappear(): void {
    const closed = () => this.callClosed();
    // If a tutorial is running, the next tutorial starts only after its end, or after a timeout.
    const isTutorialRunning = Entry.getManager('GuideManager')?.isExecuting() ?? false;
    if (isTutorialRunning) void runUntilEvent(EventName.GUIDE_END, closed).then(startCupTutorial);
    else {
      closed();
      startCupTutorial();
    }
  }

  private callClosed(): void {
    const { closed } = this;
    this.closed = undefined;
    closed?.();
  }
}
