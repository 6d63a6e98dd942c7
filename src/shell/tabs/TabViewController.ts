import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName, GameModule } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { BaseTabViewController } from './BaseTabViewController';
import type { TabView } from './TabView';

/** The tabs of the main module. */
@registerClass('TabViewController')
export class TabViewController extends BaseTabViewController<TabView> {
  override onInit(): void {
    Entry.getManager('TabBarManager')?.registerTabViewController(GameModule.Main, this);
  }

  /** The list of cups lies over the page that is there. */
  showCupView(): void {
    const cups = Entry.getController('CupListViewController');
    cups?.showView(undefined, () => {
      // It has not come, and its tab is marked.
      if (!cups.isViewVisible) this.selectPreviousTab();
    });
    Entry.getManager(EventManager)?.dispatchEvent(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, cups?.viewName ?? '');
  }

  selectPreviousTab(): void {
    this.invokeViewMethod('selectPreviousTab');
  }

  startCupCountTimer(): void {
    // A player who begins in a cup has not seen these tabs yet.
    this.view?.startCupCountTimer();
  }

  setBuidIcon(): void {
    this.invokeViewMethod('setBuidIcon');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    TabViewController: TabViewController;
  }
}
