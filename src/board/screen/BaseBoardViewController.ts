import { hideDuringTransition, runDuringTransition } from '#common/runDuringTransition';
import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { captureTouch } from '#framework/views/WindowRequests';
import type { EnActivityType } from '#schema/pb';
import type { BaseBoardView } from './BaseBoardView';
import { withBoard } from './withBoard';

/** Seconds from the change to the room until the build window opens. */
const TAB_CHANGE_SECONDS = 0.8;

const tabs = () => Entry.getManager('TabBarManager')?.currentTabViewController;

/**
 * Controller of a board with its own window above the tabs, such as the chef's board. The page below is inactive while
 * the window is open.
 * `resign()` hides the window for some time, for example while the store is open.
 */
export abstract class BaseBoardViewController extends withBoard(BaseViewController<BaseBoardView>) {
  /**
   * Live event whose transition plays when the window opens or closes. If undefined, the transition depends on the
   * current events.
   */
  protected readonly transitionEvent: EnActivityType | undefined = undefined;

  /** Shows the window again after `resign()`, unless the window has been closed since then. */
  focus(): void {
    if (this.isViewVisible) this.setViewActive(true);
  }

  resign(): void {
    this.setViewActive(false);
  }

  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    // The window doesn't open during a page change, because the new page would cover it.
    const show = async () => {
      if (!tabs()?.isChangingPage) await new Promise<unknown>((resolve) => super.showView(arg, resolve));
    };
    if (this.view?.isActive()) void show().then(() => callback?.(this));
    else
      void this.viewManager
        ?.countAsLoading(this, () => runDuringTransition(show, this.transitionEvent))
        .then(() => callback?.(this));
  }

  /** Closes the window. Plays a transition if the window is visible and `animated` is true. */
  override hideView(callback?: () => void, animated = true): void {
    // The window must also close while it is inactive below the store.
    if (this.view) this.view.hideViewRegardlessOfVisible = this.isViewVisible && this.view.isValid();
    if (!animated || !this.view?.isActive()) super.hideView(callback);
    else void hideDuringTransition(this, (hidden) => super.hideView(hidden), this.transitionEvent).then(callback);
  }

  override viewDidAppear(): void {
    tabs()?.getTabBarOutOfVision();
    tabs()?.resignTopViewController();
  }

  override viewDidDisappear(): void {
    super.viewDidDisappear();
    tabs()?.focusTopViewController();
    if (!tabs()?.isInTabBarStage(TabStage.Board)) tabs()?.bringTabBarToVision();
  }

  /** Closes this window, changes to the page of the room, and opens the window in which the player builds furniture. */
  async jumpToBuild(): Promise<void> {
    this._notTriggerTaskFlag = true;
    this.hideView();
    tabs()?.selectTabBarItemAtStage(TabStage.Room);
    const continueTouch = captureTouch();
    await delayPromise(TAB_CHANGE_SECONDS);
    continueTouch(() => Entry.getController('BuildRoomViewController')?.showView());
  }
}
