import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RoundEnd } from './FansWarController';
import type { FansWarOverView } from './FansWarOverView';

/** Tells how a round has ended, and ends it. */
@viewController('FansWarOverViewController')
export class FansWarOverViewController extends BaseViewController<FansWarOverView> {
  private answer: ((end: RoundEnd | undefined) => void) | undefined;

  /** Answers when the window has gone, or could not come: the round has ended then in any case. */
  openOverView(): Promise<RoundEnd | undefined> {
    return new Promise((resolve) => {
      this.answer = resolve;
      this.showView(undefined, () => this.isViewVisible || this.goOnNext());
    });
  }

  override viewDidDisappear(): void {
    this.goOnNext();
  }

  /** The next rival sets out at once. */
  goOnNext(): void {
    const rules = Entry.getController('FansWarController');
    const end = rules?.settleRound();
    rules?.beginMatch();
    this.answer?.(end);
    this.answer = undefined;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    FansWarOverViewController: FansWarOverViewController;
  }
}
