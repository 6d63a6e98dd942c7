import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

/** Base class for the controllers of the history pages. The album page is hidden while one of them is open. */
export abstract class BaseHistoryViewController<View extends BaseView> extends BaseViewController<View> {
  override viewDidAppear(): void {
    Entry.getController('CardViewController')?.setViewInvisible();
    Entry.getController('CardFunctionViewController')?.hideView();
  }

  /** Shows the album page again if it is the current page and the other history page is not open. */
  override viewWillDisappear(): void {
    const pages = [
      Entry.getController('CardHistoryViewController'),
      Entry.getController('CardGroupHistoryViewController'),
    ];
    if (pages.some((page) => page !== undefined && page !== (this as object) && page.isViewVisible)) return;
    const album = Entry.getController('CardViewController');
    if (!album?.isFocused) return;
    album.setViewVisible();
    Entry.getController('CardFunctionViewController')?.showView();
  }
}
