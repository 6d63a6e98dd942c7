import { goToBoard } from '#activity/kit/board/goToBoard';
import { isMasked } from '#activity/playerLocation';
import { guideManager } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { viewController } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { DreamActivityController } from './DreamActivityController';
import type { DreamActivityView } from './DreamActivityView';
import type {} from './DreamRuleViewController';

export interface DreamOpening {
  /** How the page was opened, for reports: "a" by the player, "p" automatically. */
  readonly showViewType: 'a' | 'p';
  /** True if the page opens in a tutorial. The page then also shows the end of the path. */
  readonly inGuide?: boolean;
}

const MINUTE = 60;
const MAX_REMINDERS_PER_DAY = 1;

/** Opens the page of the dream path. At most once a day, the page also opens as a reminder. */
@viewController('DreamActivityViewController')
export class DreamActivityViewController extends BaseViewController<DreamActivityView> {
  /** Unix time in seconds when the delay before the next reminder began. 0 if no reminder will follow. */
  private reminderStart = 0;

  override onGameStart(): void {
    this.reminderStart = TickManager.timestamp;
  }

  override showView(opening?: DreamOpening, callback?: (controller: this) => void): void {
    // The entrance does not set `inGuide`, so it is set here if a tutorial has led the player to the entrance.
    const inGuide = opening?.inGuide ?? guideManager()?.isRunning('DreamActivityStartChecker') ?? false;
    super.showView(opening && { ...opening, inGuide }, callback);
  }

  override viewDidDisappear(): void {
    if (this.rules?.needSettle) Entry.getController('DreamRuleViewController')?.showEndView();
    Entry.getManager(EventManager)?.dispatchEvent(EventName.UP_PASSCARD_RES);
    refreshRedDots(RedDotType.DreamActivity);
  }

  guideShowView(): void {
    if (!this.isViewVisible) this.showView({ showViewType: 'a', inGuide: true });
  }

  canOnlineShowView(): boolean {
    const wait = MINUTE * packNumber('dreamPauseMinutes');
    return this.reminderStart > 0 && this.mayRemind && TickManager.timestamp - this.reminderStart >= wait;
  }

  /** Opens the page as a reminder. Returns false if this is not possible now. The delay then starts again. */
  tryOnlineShowView(): boolean {
    const { data } = this.rules ?? {};
    if (!data || !this.mayRemind || isMasked() || guideManager()?.isExecuting()) {
      this.reminderStart = TickManager.timestamp;
      return false;
    }
    this.reminderStart = 0;
    data.todayShowViewTimes++;
    this.showView({ showViewType: 'p' });
    return true;
  }

  tryResetTodayShowViewTag(): void {
    const { data, isPlayable } = this.rules ?? {};
    if (data && isPlayable) data.todayShowViewTimes = 0;
  }

  goToBoard(): void {
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    this.hideView(goToBoard);
  }

  private get mayRemind(): boolean {
    const { data, isPlayable = false } = this.rules ?? {};
    return data !== undefined && isPlayable && data.todayShowViewTimes < MAX_REMINDERS_PER_DAY;
  }

  private get rules(): DreamActivityController | undefined {
    return Entry.getController('DreamActivityController');
  }
}
