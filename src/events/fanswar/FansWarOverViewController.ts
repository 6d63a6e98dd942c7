import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RoundResult } from './FansWarController';
import type { FansWarOverView } from './FansWarOverView';

/** Shows the result of a round, then ends the round. */
@viewController('FansWarOverViewController')
export class FansWarOverViewController extends BaseViewController<FansWarOverView> {
  private answer: ((end: RoundResult | undefined) => void) | undefined;

  /**
   * Shows the result of the round, and ends the round when the window has closed. If the window can't be opened, the
   * round ends without it.
   */
  openOverView(): Promise<RoundResult | undefined> {
    return new Promise((resolve) => {
      this.answer = resolve;
      this.showView(undefined, () => this.isViewVisible || this.goOnNext());
    });
  }

  override viewDidDisappear(): void {
    this.goOnNext();
  }

  /** Ends the round and starts the search for the next opponent. */
  goOnNext(): void {
    const rules = Entry.getController('FansWarController');
    const end = rules?.settleRound();
    rules?.beginMatch();
    this.answer?.(end);
    this.answer = undefined;
  }
}
