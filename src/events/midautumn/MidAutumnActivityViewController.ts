import { AutomaticPage } from '#activity/kit/pages/AutomaticPage';
import { EventPageController } from '#activity/kit/pages/EventPageController';
import { packNumber } from '#config/packNumber';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseRankViewController } from '#rank/BaseRankViewController';
import type { MidAutumnActivityView } from './MidAutumnActivityView';
import type { MidAutumnController } from './MidAutumnController';

/** Opens the page with the mini board, after a tap or automatically when the bag has enough items. */
@viewController('MidAutumnActivityViewController')
export class MidAutumnActivityViewController extends EventPageController<MidAutumnActivityView> {
  private readonly automaticPage = new AutomaticPage(
    () => this.rules?.isPlayable === true && this.bagCount >= this.itemsPerAutoOpen,
    () => {
      this.showView();
      trackEvent('miniboard_open', { trigger_type: 1 });
    },
  );

  protected get rules(): MidAutumnController | undefined {
    return Entry.getController('MidAutumnController');
  }

  override viewDidAppear(): void {
    super.viewDidAppear();
    // The player has seen the bag now, so the page need not open automatically any more.
    this.automaticPage.cancel();
    trackEvent('miniboard_open', { trigger_type: 0 });
  }

  /**
   * Called after the animation of a new item for the bag. Opens the page automatically if the number of items in the
   * bag is a multiple of `itemsPerAutoOpen`.
   */
  autoShowView(): void {
    if (this.bagCount > 0 && this.bagCount % this.itemsPerAutoOpen === 0) this.automaticPage.openWhenIdle();
  }

  override goToBoard(): void {
    trackEvent('miniboard_collect_btn_click');
    super.goToBoard();
  }

  openRanking(): void {
    Entry.getControllerByName('MidAtumRankViewController', BaseRankViewController)?.showView();
  }

  private get bagCount(): number {
    return this.rules?.record?.bag.count ?? 0;
  }

  private get itemsPerAutoOpen(): number {
    return packNumber('miniBoardItemsPerOpen');
  }
}
