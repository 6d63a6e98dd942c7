import { goToBoard } from '#activity/kit/goToBoard';
import { isMasked } from '#activity/popups/where';
import { guideManager } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { packNumber } from '#config/packNumber';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { TickManager } from '#framework/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { DreamActivityController } from './DreamActivityController';
import type { DreamActivityView } from './DreamActivityView';
import type {} from './DreamRuleViewController';

export interface DreamOpening {
  /** "a": the player opened it; "p": it came by itself. */
  readonly showViewType: 'a' | 'p';
  /** Shows the whole path first. */
  readonly inGuide?: boolean;
}

const MINUTE = 60;
/** By itself, for whoever has played for a while. */
const MAX_REMINDERS_PER_DAY = 1;

/** Opens the page of the dream path, and reminds of it once a day. */
@viewController('DreamActivityViewController')
export class DreamActivityViewController extends BaseViewController<DreamActivityView> {
  /** The second from which the reminder's wait counts; 0 when none is coming. */
  private reminderStart = 0;

  override onGameStart(): void {
    this.reminderStart = TickManager.timestamp;
  }

  override showView(opening?: DreamOpening, callback?: (controller: this) => void): void {
    // The finger that a guide has led here touches the entrance itself.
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
    const wait = MINUTE * packNumber('dreamPause');
    return this.reminderStart > 0 && this.mayRemind && TickManager.timestamp - this.reminderStart >= wait;
  }

  /** False when it was not the moment: the wait begins anew. */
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

declare module '#framework/Controllers' {
  interface Controllers {
    DreamActivityViewController: DreamActivityViewController;
  }
}
