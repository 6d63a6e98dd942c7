import { guideManager } from '#common/guides';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import type { BaseView } from '#framework/views/BaseView';
import { ViewManager } from '#framework/views/ViewManager';

const [CHECK_INTERVAL_SECONDS, DEFAULT_IDLE_SECONDS] = [1, 30];

/** Shows a hint if the player does nothing on a page for a while. No hint appears while another window is open. */
export class IdleHint {
  private lastActionTime = 0;

  constructor(
    private readonly page: BaseView,
    /** ID of the tutorial step that shows the hint (table "guides"). */
    private readonly stepId: string,
    private readonly showHint: () => unknown,
    private readonly idleSeconds = DEFAULT_IDLE_SECONDS,
  ) {}

  /** Starts the timer. It runs until the page is destroyed. */
  begin(): void {
    this.lastActionTime = TickManager.timestamp;
    this.page.loopCall(CHECK_INTERVAL_SECONDS, CHECK_INTERVAL_SECONDS, () => this.checkIdleTime());
  }

  /** Hides the hint and restarts the timer. Call it when the player has done something. */
  restartWait(): void {
    this.lastActionTime = TickManager.timestamp;
    guideManager()?.finishGuideById(this.stepId);
  }

  private checkIdleTime(): void {
    const isAlone = Entry.getManager(ViewManager)?.showingMaskCount === 1;
    if (!this.page.isActive() || !isAlone || TickManager.timestamp - this.lastActionTime < this.idleSeconds) return;
    this.restartWait();
    this.showHint();
  }
}
