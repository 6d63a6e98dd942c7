import { registerClass } from '#framework/classes/registry';
import { EventName, GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { BaseTabViewController } from './BaseTabViewController';
import type { TabView } from './TabView';

/** Controller for the tabs of the main game. */
@registerClass('TabViewController')
export class TabViewController extends BaseTabViewController<TabView> {
  override onInit(): void {
    Entry.getManager('TabBarManager')?.registerTabViewController(GameModule.Main, this);
  }

  /** Opens the list of cups above the current page. */
  showCupView(): void {
    const cups = Entry.getController('CupListViewController');
    cups?.showView(undefined, () => {
      // If the list did not open, its tab must not stay selected.
      if (!cups.isViewVisible) this.selectPreviousTab();
    });
    Entry.getManager(EventManager)?.dispatchEvent(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, cups?.viewName ?? '');
  }

  selectPreviousTab(): void {
    this.invokeViewMethod('selectPreviousTab');
  }

  startCupCountTimer(): void {
    // The view does not exist yet if the game has started in a cup.
    this.view?.startCupCountTimer();
  }

  setBuidIcon(): void {
    this.invokeViewMethod('setBuidIcon');
  }
}
