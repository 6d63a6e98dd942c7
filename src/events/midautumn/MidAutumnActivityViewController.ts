import { EventPageController } from '#activity/kit/EventPageController';
import { isQuiet } from '#activity/popups/where';
import { packNumber } from '#config/packNumber';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/trackEvent';
import { BaseRankViewController } from '#rank/BaseRankViewController';
import type { MidAutumnActivityView } from './MidAutumnActivityView';
import type { MidAutumnController } from './MidAutumnController';

/** Opens the mini board: for whoever taps its entrance, and by itself when the bag is full. */
@viewController('MidAutumnActivityViewController')
export class MidAutumnActivityViewController extends EventPageController<MidAutumnActivityView> {
  protected get rules(): MidAutumnController | undefined {
    return Entry.getController('MidAutumnController');
  }

  override viewDidAppear(): void {
    super.viewDidAppear();
    trackEvent('miniboard_open', { trigger_type: 0 });
  }

  /** A thing has come into the bag. */
  autoShowView(): void {
    const count = this.rules?.record?.bag.count ?? 0;
    if (!count || count % packNumber('30191', 32) || !isQuiet()) return;
    this.showView();
    trackEvent('miniboard_open', { trigger_type: 1 });
  }

  override goToBoard(): void {
    trackEvent('miniboard_collect_btn_click');
    super.goToBoard();
  }

  openRanking(): void {
    Entry.getControllerByName('MidAtumRankViewController', BaseRankViewController)?.showView();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    MidAutumnActivityViewController: MidAutumnActivityViewController;
  }
}
