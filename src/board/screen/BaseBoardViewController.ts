import { hideDuringTransition, runDuringTransition } from '#common/runDuringTransition';
import { TabStage } from '#common/tabs/TabStage';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { captureTouch } from '#framework/views/WindowRequests';
import type { EnActivityType } from '#schema/pb';
import type { BaseBoardView } from './BaseBoardView';
import { withBoard } from './withBoard';

/** Seconds in which the room slides in. */
const TAB_CHANGE_SECONDS = 0.8;

const tabs = () => Entry.getManager('TabBarManager')?.currentTabViewController;

/**
 * A board with a screen of its own over the tabs, as the chef has: it comes and goes behind the curtain, and the page
 * below sleeps meanwhile. Windows of events put it to sleep with `resign` while they take its place.
 */
export abstract class BaseBoardViewController extends withBoard(BaseViewController<BaseBoardView>) {
  /** The event whose curtain falls. */
  protected readonly transitionEvent: EnActivityType | undefined = undefined;

  /** It may have closed in its sleep. */
  focus(): void {
    if (this.isViewVisible) this.setAwake(true);
  }

  resign(): void {
    this.setAwake(false);
  }

  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    // A page that changes at the same time would lie over it.
    const show = async () => {
      if (!tabs()?.isChangingPage) await new Promise<unknown>((shown) => super.showView(arg, shown));
    };
    if (this.view?.isActive()) void show().then(() => callback?.(this));
    else
      void this.viewManager
        ?.expect(this, () => runDuringTransition(show, this.transitionEvent))
        .then(() => callback?.(this));
  }

  /** `callback` is told when the curtain has opened again. */
  override hideView(callback?: () => void, animated = true): void {
    // Below the store it sleeps, and closes all the same.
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

  /** To the room, and straight to what can be built there. */
  async jumpToBuild(): Promise<void> {
    this._notTriggerTaskFlag = true;
    this.hideView();
    tabs()?.selectTabBarItemAtStage(TabStage.Room);
    const goOn = captureTouch();
    await delayPromise(TAB_CHANGE_SECONDS);
    goOn(() => Entry.getController('BuildRoomViewController')?.showView());
  }
}
