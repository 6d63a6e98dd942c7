import { TabBarViewController } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import type { BaseBoardView } from './BaseBoardView';
import { withBoard } from './withBoard';

/** Controller of a board that is a page of the tabs: the main board or a cup's board. */
export abstract class BaseTabBarBoardViewController extends withBoard(TabBarViewController<BaseBoardView>) {
  override get showTabBar(): boolean {
    return false;
  }

  onFocus(): void {
    this.setViewActive(true)?.onShow();
  }

  onResign(): void {
    this.setViewActive(false)?.gameBoardView?.prompts.endGuides();
  }

  override onTabBarTransiteFocus(): void {
    this.view?.onFocusEnd();
  }

  /** Changes to the page of the room, and opens the window in which the player builds furniture. */
  jumpToBuild(): void {
    this._notTriggerTaskFlag = true;
    Entry.getManager('TabBarManager')?.currentTabViewController?.selectTabBarItemAtStage(TabStage.Room);
    void Entry.getController('RoomViewController')?.showBuildView();
  }
}
