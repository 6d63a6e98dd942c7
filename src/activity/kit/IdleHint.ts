import { guideManager } from '#common/guides';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';
import type { BaseView } from '#framework/views/BaseView';
import { ViewManager } from '#framework/views/ViewManager';

/** Seconds between two looks, and without a touch until a hint comes. */
const [EACH, PATIENCE] = [1, 30];

/** Points at the next step for whoever looks at a page and does nothing; over other windows it says nothing. */
export class IdleHint {
  private touched = 0;

  constructor(
    private readonly page: BaseView,
    /** The row of the guide that points. */
    private readonly row: string,
    private readonly hint: () => unknown,
    private readonly patience = PATIENCE,
  ) {}

  /** Ends with the page. */
  begin(): void {
    this.touched = TickManager.timestamp;
    this.page.loopCall(EACH, EACH, () => this.look());
  }

  /** The player has done something. */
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
