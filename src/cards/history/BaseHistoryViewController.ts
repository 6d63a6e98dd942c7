import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

/** A page of the history covers the card tab, which rests meanwhile. */
export abstract class BaseHistoryViewController<View extends BaseView> extends BaseViewController<View> {
  override viewDidAppear(): void {
    Entry.getController('CardViewController')?.setViewInvisible();
    Entry.getController('CardFunctionViewController')?.hideView();
  }

  /** The groups of a season lie over the list of seasons. */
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
