import { guideManager } from '#common/guides';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';
import type { BaseView } from '#framework/views/BaseView';
import { ViewManager } from '#framework/views/ViewManager';

const [EACH, PATIENCE] = [1, 30];

/** Shows a hint if the player does nothing on a page for a while. No hint appears while another window is open. */
export class IdleHint {
  private touched = 0;

  constructor(
    private readonly page: BaseView,
    /** ID of the tutorial step that shows the hint (table "guides"). */
    private readonly row: string,
    private readonly hint: () => unknown,
    private readonly patience = PATIENCE,
  ) {}

  /** Starts the timer, which ends with the page. */
  begin(): void {
    this.touched = TickManager.timestamp;
    this.page.loopCall(EACH, EACH, () => this.look());
  }

  /** Hides the hint and restarts the timer. Call it when the player has done something. */
  restartWait(): void {
    this.touched = TickManager.timestamp;
    guideManager()?.finishGuideById(this.row);
  }

  private look(): void {
    const isAlone = Entry.getManager(ViewManager)?.showingMaskCount === 1;
    if (!this.page.isActive() || !isAlone || TickManager.timestamp - this.touched < this.patience) return;
    this.restartWait();
    this.hint();
  }
}
